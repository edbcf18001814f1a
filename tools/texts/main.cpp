/*
 * Runs the text tool from the command line: "build" enciphers a folder of texts and prints how
 * many were made anew, "show" prints one file deciphered.
 */
#include <iostream>
#include <vector>

#include "tools/texts/texts.h"

int main(int count, char** arguments) {
    const std::vector<std::string> args(arguments + 1, arguments + count);
    try {
        if (args.size() == 3 && args[0] == "build") {
            std::cout << Tools::BuildTexts(args[1], args[2]) << " texts enciphered\n";
            return 0;
        }
        if (args.size() == 2 && args[0] == "show") {
            std::cout << Pellam::SecurityHelper::DesDecrypt(Tools::ReadFile(args[1]));
            return 0;
        }
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
    // Arguments that fit neither command end here with 2, which a script can tell from the 1 of a
    // failed run.
    std::cerr << "texts build SOURCES OUTPUT   enciphers the readable texts for the game\n"
                 "texts show FILE              shows an enciphered text in clear\n";
    return 2;
}
