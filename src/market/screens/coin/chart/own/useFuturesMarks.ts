/*
 * Combines the user's orders, positions and exit triggers into the marks of one futures chart.
 * Prices pass through `shownPrice`, which gives 0 for a missing price, and marks without a
 * positive price are dropped. Both lists stay undefined as long as their source has no data, which
 * differs from an empty list.
 */
import { usePageActive } from '@/base/activity/usePageActive';
import { usePartOfUserValue } from '@/base/store/userValue';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { customAssets } from '@/futures/account/futuresAccount';
import { useCustomOrders } from '@/futures/exit/customOrders';
import { useOpenTriggers } from '@/futures/exit/liveTriggers';
import { TPSLUtils } from '@/futures/exit/TPSLUtils';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/catalogue/SymbolUtils';
import { buildHandleLines, type HandleLine } from '@/market/chart/handleLines';
import { priceText } from '@/market/chart/priceText';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { klineColors } from '../../../../views/chart/klineColors';
import type { PriceMarks } from '../../../../views/chart/VelkorKlineView';

/** The user's open orders in a futures pair, and where the positions were opened, end by themselves or are liquidated. */
export const useFuturesMarks = (symbol: ExchangeSymbol): PriceMarks => {
  const isActive = usePageActive();
  const st = useStr();
  const theme = useTheme();
  const orders = useCustomOrders(isActive);
  const triggers = useOpenTriggers('TP_SL', isActive);
  const positions = usePartOfUserValue(
    customAssets,
    (account) => account?.positionMap[symbol.symbol],
    isActive,
  );
  const mode = symbol.options?.futuresMode;
  // Orders and positions are looked up by `symbol`, while prices are converted and rounded for
  // `shownPair`. Mixing up the two would lose marks or mislabel them.
  const shownPair = useSymbolForFuturesMode(symbol, mode);
  const shownPrice = (price?: string) => Number(parsePriceForMode(price, shownPair, mode) ?? 0);
  // Who buys dollars for bitcoins sells bitcoins.
  const purchase = SymbolUtils.isFuturesCMSymbol(symbol) ? 'SELL' : 'BUY';

  const formatPrice = (price: number | string) => priceText(price, shownPair.precision);
  const colors = klineColors(theme);
  // Returns a list of one line or none, so callers can spread it without checking for a missing
  // price.
  const lineAt = (given: string | undefined, name: string, color: string): HandleLine[] => {
    const price = shownPrice(given);
    const text = `${name} ${formatPrice(price)}`;
    const left = {
      textFontFamily: 'MiSans-Regular',
      fontSize: 11,
      backgroundColor: colors.divider,
      borderColor: colors.frame,
      text,
      textColor: color,
    };
    return price > 0 ? [{ price, tag: text, color, left, line: { color, style: 'dashed' } }] : [];
  };
  const exitNames = {
    tp: [st('futures_take_profit'), theme.increase],
    sl: [st('futures_stop_loss'), theme.decrease],
  } as const;
  // An order's side is compared with `purchase`: in a coin-margined pair, 'SELL' is therefore
  // drawn as 'buy', and another side as 'sell'.
  return {
    placedOrders: orders
      ?.filter((order) => order.symbol === symbol.symbol)
      .map(({ price, side }) => ({ price: shownPrice(price), side: side === purchase ? 'buy' : 'sell' }))
      .filter(({ price }) => price > 0),
    positionLimitLines: positions?.flatMap(({ position_id, avgPrice, maint_price }) => [
      ...buildHandleLines({ averagePrice: shownPrice(avgPrice), colors, formatPrice, translate: st }),
      ...lineAt(maint_price, st('future_grid_liquidation_price'), theme.colorWarning),
      ...(triggers ?? []).flatMap((trigger) => {
        // False if the trigger belongs to another position. Otherwise the mode, 'tp' or 'sl',
        // selects the name and color that are spread into `lineAt` as its last two arguments.
        const exit = trigger.trigger_position_id === position_id && TPSLUtils.getOrderTPSLMode(trigger);
        return exit ? lineAt(trigger.trigger_price, ...exitNames[exit]) : [];
      }),
    ]),
  };
};
