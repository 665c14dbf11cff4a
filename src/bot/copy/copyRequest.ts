import { lossAmount } from '@/bot/create/formNumbers';
import { listingOf } from '@/bot/list/listings';
import { smartCopySettings } from '@/bot/orders/smartCopy';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { CopyBotOrderFollowType } from '@/bot/terms';
import { type Fields, omitEmptyFields } from '@/network/request/requests';
import { splitInvestment } from './splitInvestment';

/** Settings that the user chooses. All others are the leader's. */
export interface CopyChoice {
  /** Investment in the coin of the bot. For recurring purchases, the amount that is spent when each coin is bought once. */
  amount: string;
  isCompounding: boolean;
  /** Profit and loss at which the copy closes, both positive: amounts when copying a trader, percentages when copying signals. */
  takeProfit: string;
  stopLoss: string;
  /** For futures signals. */
  leverage?: number;
  /** Amount for each strategy of a lead trader. Undefined distributes the investment in proportion. */
  onceAmount?: string;
  /** Ids of running strategies that are copied immediately. Undefined if the trader has none. */
  strategies?: readonly string[];
}

/** Request to copy a published bot. */
export interface CopyOrder extends Fields {
  hm_order_type: string;
  copy_hm_order_id: string;
  amount: string;
}

/** The chosen settings as the server expects them. Only copies of traders and signals have any besides the amount. */
const settingsOf = (type: string, choice: CopyChoice): Fields => {
  const copySource = listingOf(type)?.copySource;
  if (copySource === 'trader')
    return {
      follow_type: CopyBotOrderFollowType[choice.onceAmount === undefined ? 'FIX_RATIO' : 'FIX_AMOUNT'],
      once_amount: choice.onceAmount,
      sub_order_ids: choice.strategies,
      profit_stop_amount: choice.takeProfit,
      // Negative, although the user enters it without a sign.
      loss_stop_amount: lossAmount(choice.stopLoss),
    };
  // All other types are copied with the leader's settings.
  if (copySource !== 'signals') return {};
  return { leverage: choice.leverage?.toString(), ...smartCopySettings(choice) };
};

/** Copying a bot with several coins creates one bot per coin. */
export const copyOrders = (
  { id, type, ratios, precision }: PublishedBot,
  choice: CopyChoice,
): CopyOrder[] => {
  const { amount } = choice;
  const parts = ratios.length ? splitInvestment(amount, ratios, precision) : [{ amount }];
  return parts.map(({ amount: coinAmount, ...coin }) => ({
    hm_order_type: type,
    copy_hm_order_id: id,
    amount: coinAmount,
    ...omitEmptyFields({
      ...settingsOf(type, choice),
      ...('base' in coin && { base: coin.base, signal_param: coin.signal }),
    }),
  }));
};
