import { REGEX } from '@/card/form/patterns';
import type { AutoTransfer } from '@/card/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Initial settings: when the card's balance falls to 100 USDT, 200 are transferred to it. The server calls the spot account
 * "bot_account".
 */
export const DEFAULT_AUTO_CONFIG: AutoTransfer = {
  coin: 'USDT',
  enabled: false,
  trigger_amount: '100',
  transfer_amount: '200',
  transfer_source_list: [{ product_id: '0', product_name: 'bot_account' }],
};

/** Adds values that the service omits for cards without saved settings. */
export const withDefaults = (setting: AutoTransfer): AutoTransfer => ({
  coin: setting.coin || DEFAULT_AUTO_CONFIG.coin,
  enabled: setting.enabled,
  trigger_amount: setting.trigger_amount || DEFAULT_AUTO_CONFIG.trigger_amount,
  transfer_amount: setting.transfer_amount || DEFAULT_AUTO_CONFIG.transfer_amount,
  transfer_source_list: setting.transfer_source_list.length
    ? setting.transfer_source_list
    : DEFAULT_AUTO_CONFIG.transfer_source_list,
});

type Amounts = Pick<AutoTransfer, 'trigger_amount' | 'transfer_amount'>;

/** Accepts whole numbers above 0. */
const isWholeNumber = (amount: string) => REGEX.QUOTA.test(amount);

type AmountProblems = Partial<Record<keyof Amounts, 'notWhole' | 'belowTrigger'>>;

/** Checks both amounts. A transfer below the trigger amount could leave the balance below it. */
export const checkAutoTransfer = ({ trigger_amount, transfer_amount }: Amounts): AmountProblems => {
  const problems: AmountProblems = {};
  const isTriggerWhole = isWholeNumber(trigger_amount);
  if (!isTriggerWhole) problems.trigger_amount = 'notWhole';
  if (!isWholeNumber(transfer_amount)) problems.transfer_amount = 'notWhole';
  else if (isTriggerWhole && new SafeDecimal(transfer_amount).lt(trigger_amount))
    problems.transfer_amount = 'belowTrigger';
  return problems;
};
