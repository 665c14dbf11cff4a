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

const isWholeNumber = (amount: string) => REGEX.QUOTA.test(amount);

/**
 * Checks both amounts. "whole": not a whole number above 0. "less": the transferred amount is below the trigger amount, so the
 * balance could stay below it.
 */
export const checkAutoTransfer = ({
  trigger_amount,
  transfer_amount,
}: Amounts): Partial<Record<keyof Amounts, 'whole' | 'less'>> => {
  const isBelowTrigger = () =>
    isWholeNumber(trigger_amount) && new SafeDecimal(transfer_amount).lt(trigger_amount);
  return {
    ...(!isWholeNumber(trigger_amount) && { trigger_amount: 'whole' }),
    ...(!isWholeNumber(transfer_amount)
      ? { transfer_amount: 'whole' }
      : isBelowTrigger() && { transfer_amount: 'less' }),
  };
};
