import { botData } from '@/bot/card/botState';
import { OrderUtils } from '@/bot/read/botSymbols';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toOptionalText } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { coinsIn } from './fromOrder';
import { type MarketSignal, marketSignals } from './signals';

const noSignals: readonly MarketSignal[] = [];

/**
 * `signal`: market signal that starts the rounds of a martingale. Undefined while loading, or if they start in another way.
 * `listed`: all available signals.
 */
export const useMarketSignals = (bot: ExchangeOrder, isVisible: boolean) => {
  // All coins have the same settings.
  const [coin] = coinsIn(botData(bot));
  const type = toOptionalText(coin?.signal_type);
  const pairs = OrderUtils.getOrderSymbols(bot).map(({ base, quote }) => `${base}_${quote}`);
  const { data: listed = noSignals } = useQuery({
    ...marketSignals(pairs),
    // Only martingales have rounds. Futures martingales don't support market signals: `type` is missing in their records.
    enabled: isVisible && bot.exchangeMTGOrder !== undefined && type !== undefined,
  });
  return { listed, signal: listed.find((signal) => signal.type === type) };
};
