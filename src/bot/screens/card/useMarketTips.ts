import { useStr } from '@/base/texts/translate';
import type { Tip } from '@/bot/card/BotPresentation';
import { canBeChanged } from '@/bot/card/pageOfBot';
import { OrderUtils } from '@/bot/read/botSymbols';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useMaintainDetail } from '@/market/catalogue/maintenance/useMaintenance';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { delistingText } from '@/market/views/pair/delistingText';

/** Perpetual of an arbitrage bot in the market catalogue, which lists the coin-margined "BTC.CMSWAP/USD" as "USDT.PERP/BTC". */
const perpetualOf = (bot: ExchangeOrder) => {
  const pair = bot.exchangeCMFSAOrder
    ? { base: `${bot.quote}.PERP`, quote: bot.base }
    : OrderUtils.getFSASwapPair(bot);
  return pair && SymbolDataProvider.getSymbol(pair.base, pair.quote);
};

/** Warnings about the pairs of a running bot: maintenance and upcoming delistings. */
export const useMarketTips = (bot: ExchangeOrder | undefined): Tip[] => {
  const st = useStr();
  const pairs = bot?.isRunning ? OrderUtils.getOrderSymbols(bot) : [];
  // `pairs` lacks the perpetual of arbitrage bots.
  const perpetual = bot?.isRunning ? perpetualOf(bot) : undefined;
  const symbols = [
    ...pairs.flatMap(({ base, quote }) => SymbolDataProvider.getSymbol(base, quote) ?? []),
    ...(perpetual ? [perpetual] : []),
  ];
  // The price is 0 until the grid starts, and `NaN` if unknown.
  const isWaiting = bot?.exchangeGridV4FuturesOrder?.initPrice === 0;
  const namesPair = symbols.length > 1;
  const maintenanceText = useMaintainDetail({
    symbol: symbols,
    // Only with a type, the text says that a futures grid can't start before its market opens.
    botType: isWaiting ? bot?.orderType : undefined,
    // Despite its name, this option makes the text name the pair.
    isManualTrade: namesPair,
  });
  const delistingTips = symbols.flatMap((symbol): Tip[] => {
    // Users can't close the strategies of a copy bot: these follow its leader.
    if (!bot || !canBeChanged(bot)) return [];
    const text = delistingText(symbol, st);
    if (text === undefined) return [];
    // Closing a bot with several pairs would also sell its other coins. The action "basket" replaces only this one. If a bot doesn't
    // have that action, its card shows the text alone.
    const action = pairs.length > 1 ? 'basket' : 'close';
    return [{ level: 'warning', text, action }];
  });
  return [
    ...(maintenanceText ? [{ level: 'warning', text: maintenanceText } as const] : []),
    ...delistingTips,
  ];
};
