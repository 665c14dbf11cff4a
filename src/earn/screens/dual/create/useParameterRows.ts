import { type DualBotChoice, inputsFor } from '@/earn/dual/strategies/createOrder';
import { titleOf } from '@/earn/dual/strategies/fields';
import { fieldText } from '@/earn/dual/strategies/fieldText';
import { isSingleSale } from '@/earn/dual/strategies/startDualBot';
import { fieldsOf, strategies } from '@/earn/dual/strategies/strategies';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';

/**
 * Rows with the parameters of a new dual investment bot, as they will be sent. Empty if the user has chosen a single investment
 * instead of a bot.
 */
export const useParameterRows = (choice: DualBotChoice) => {
  const { st } = useDualTexts();
  const { kind, product, reinvests } = choice;
  const { dual_type: side, currency } = product;
  const { confOf, inputsOf } = strategies[kind];
  if (isSingleSale(choice)) return [];
  // Converted to the request and back, which drops inputs that aren't sent, such as a limit of 0 days.
  const parameters = inputsOf(confOf(inputsFor(choice)));
  const rows = fieldsOf(kind, side).map((field) => ({
    title: st(titleOf(field, side)),
    value: fieldText(field, parameters[field.name], currency),
  }));
  const reinvestmentRow = {
    title: st('dual_again_title'),
    value: st(reinvests ? 'dual_again_yes' : 'dual_again_no'),
  };
  return [...rows, reinvestmentRow];
};
