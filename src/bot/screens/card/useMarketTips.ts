import { useStr } from '@/base/texts/translate';
import type { Tip } from '@/bot/card/BotPresentation';
import { canBeChanged } from '@/bot/card/pageOfBot';
import { OrderUtils } from '@/bot/read/botSymbols';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useMaintainDetail } from '@/market/catalogue/maintenance/useMaintenance';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { delistingText } from '@/market/views/pair/delistingText';

/** The perpetual that an arbitrage bot trades besides its spot pair. Undefined for other bots. */
const perpetualOf = (bot: ExchangeOrder) => {
  // Coin-margined perpetuals are quoted in the coin: for a bot on BTC/USDT, the catalogue has "USDT.PERP/BTC".
  if (bot.exchangeCMFSAOrder) return SymbolDataProvider.getSymbol(`${bot.quote}.PERP`, bot.base);
  const pair = OrderUtils.getFSASwapPair(bot);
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
  // The start price is 0 until the grid starts, and `NaN` if unknown.
  const isWaitingGrid = bot?.exchangeGridV4FuturesOrder?.initPrice === 0;
  const maintenanceText = useMaintainDetail({
    symbol: symbols,
    // With a type, the text says that the grid doesn't start before its market opens, which only fits waiting ones.
    botType: isWaitingGrid ? bot?.orderType : undefined,
    namesPair: symbols.length > 1,
  });
  const delistingTips = symbols.flatMap((symbol): Tip[] => {
    // Users can't close the strategies of a copy bot: these follow its leader.
    if (!bot || !canBeChanged(bot)) return [];
    const text = delistingText(symbol, st);
    if (text === undefined) return [];
    // If the bot holds several coins, the user should replace this one ("basket" opens the list of coins), and not sell all of them.
    const action = pairs.length > 1 ? 'basket' : 'close';
    return [{ level: 'warning', text, action }];
  });
  return [
    ...(maintenanceText ? [{ level: 'warning', text: maintenanceText } as const] : []),
    ...delistingTips,
  ];
};
