import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { usePartOfUserValue } from '@/base/store/userValue';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { futuresBotOrders } from '@/bot/list/futuresBotOrders';
import { customAssets } from '@/futures/account/futuresAccount';
import { priceOf } from '@/futures/exits/exit';
import { exitsOf } from '@/futures/exits/shownExits';
import { guardKindOf } from '@/futures/exits/TPSLUtils';
import { oneClickHolding } from '@/futures/exits/useHolding';
import { hasPosition } from '@/futures/oneClick/figures';
import { useCurrentUserTrades } from '@/futures/oneClick/useCurrentUserTrades';
import { useCustomOrders } from '@/futures/orders/customOrders';
import { useOpenTriggers } from '@/futures/orders/liveTriggers';
import { useFeeRate } from '@/futures/pair/feeRates';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { buildHandleLines, type HandleLine } from '@/market/chart/handleLines';
import { useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { getPlacedOrderDisplay, PlacedOrderStrategyIdType } from '@/market/chart/placedOrderDisplay';
import { priceText } from '@/market/chart/priceText';
import { useSelectedBotIds } from '@/market/chart/selectedBotIds';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { displayedDecimals } from '@/market/pair/displayedDecimals';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { klineColors } from '@/market/views/chart/klineColors';
import type { PriceMarks } from '@/market/views/chart/VelkorKlineView';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { useOneClickOf } from './useOneClickOf';

/** A position by its prices, as the user sees them. What is missing or 0 isn't known, and has no line. */
interface Held {
  averagePrice?: Numeric;
  liquidationPrice?: Numeric;
  exits: { kind: 'tp' | 'sl'; price?: Numeric }[];
}

/** The positions that the exchange runs for the user in a pair, each as an order of its own. */
const useOneClickHeld = (symbol: ExchangeSymbol, shown: ExchangeSymbol): Held[] => {
  const { taker } = useFeeRate(symbol.symbol);
  return (useOneClickOf(symbol) ?? []).filter(hasPosition).map((order) => ({
    averagePrice: order.active_position_avg_price_for_ui,
    liquidationPrice: order.maint_price_for_ui,
    exits: exitsOf(order).map((exit) => ({
      kind: exit.mode,
      price: priceOf(exit, oneClickHolding(order, shown, taker)),
    })),
  }));
};

/** The orders that the user wants to see: those by hand, and those of the bots that were chosen for the pair. */
const useShownOrders = (pair: ExchangeSymbol, isActive: boolean) => {
  const { symbol, base, quote } = pair;
  const { showOrderInfo } = useIndicatorData();
  const [chosen] = useSelectedBotIds(base, quote, { userId: useAccountInfoUserId(), isFuture: true });
  // The settings of coin-margined pairs offer none: one that was chosen before could not be taken back.
  const botIds = SymbolUtils.isFuturesCMSymbol(pair) ? undefined : chosen;
  const { isShown, kind } = getPlacedOrderDisplay({ isFuture: true, botIds, isManualShown: showOrderInfo });
  const byHand = useCustomOrders(isActive && isShown && kind !== PlacedOrderStrategyIdType.bot);
  const { data: ofBots } = useQuery({
    ...futuresBotOrders({ base, quote }, botIds),
    enabled: isActive && isShown && kind !== PlacedOrderStrategyIdType.manual,
    pollEvery: 5000,
    keepLast: true,
  });
  if (!isShown) return [];
  return [
    ...(kind === PlacedOrderStrategyIdType.bot ? [] : (byHand ?? [])).filter(
      (order) => order.symbol === symbol,
    ),
    ...(kind === PlacedOrderStrategyIdType.manual ? [] : (ofBots ?? [])).flatMap(({ orders }) =>
      orders.flatMap(({ exchangeCustomOrder: order }) =>
        order
          ? { price: new SafeDecimal(order.price).toFixed(), side: order.side.toUpperCase(), isOfBot: true }
          : [],
      ),
    ),
  ];
};

/** The user's open orders in a futures pair, and where the positions were opened, end by themselves or are liquidated. */
export const useFuturesMarks = (symbol: ExchangeSymbol): PriceMarks => {
  const isActive = usePageActive();
  const st = useStr();
  const theme = useTheme();
  const orders = useShownOrders(symbol, isActive);
  const triggers = useOpenTriggers('TP_SL', isActive);
  const positions = usePartOfUserValue(
    customAssets,
    (account) => account?.positionMap[symbol.symbol],
    isActive,
  );
  const trades = useCurrentUserTrades(symbol, isActive);
  const mode = symbol.options?.futuresMode;
  const shownPair = useSymbolForFuturesMode(symbol, mode);
  const oneClick = useOneClickHeld(symbol, shownPair);
  const shownPrice = (price?: string) => Number(parsePriceForMode(price, shownPair, mode) ?? 0);
  // Who buys dollars for bitcoins sells bitcoins.
  const isTurned = SymbolUtils.isFuturesCMSymbol(symbol);
  const sides: Partial<Record<string, 'buy' | 'sell'>> = isTurned
    ? { SELL: 'buy', BUY: 'sell' }
    : { BUY: 'buy', SELL: 'sell' };

  const formatPrice = (price: number | string) => priceText(price, displayedDecimals(shownPair));
  const colors = klineColors(theme);
  const lineAt = (given: Numeric | undefined, name: string, color: string): HandleLine[] => {
    const price = Number(given ?? 0);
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
    tp: [st('word_take_profit'), theme.increase],
    sl: [st('futures_stop_loss'), theme.decrease],
  } as const;
  const alpha = theme.isDark ? '26' : '1A';
  /** The space up to the farthest exit of a kind is what can be won or lost. */
  const exitLines = ({ averagePrice, exits }: Held, kind: keyof typeof exitNames): HandleLine[] => {
    const [name, color] = exitNames[kind];
    const to = Number(averagePrice ?? 0);
    const lines = exits.flatMap((exit) => (exit.kind === kind ? lineAt(exit.price, name, color) : []));
    const distances = lines.map(({ price }) => Math.abs(price - to));
    const farthest = lines[distances.indexOf(Math.max(...distances))];
    if (!farthest || !to) return lines;
    return lines.map((line) => (line === farthest ? { ...line, band: { to, color: color + alpha } } : line));
  };
  const byHand = (positions ?? []).map(({ position_id, avgPrice, maint_price }): Held => ({
    averagePrice: shownPrice(avgPrice),
    liquidationPrice: shownPrice(maint_price),
    exits: (triggers ?? []).flatMap((trigger) => {
      const kind = trigger.trigger_position_id === position_id && guardKindOf(trigger);
      return kind && kind !== 'track' ? { kind, price: shownPrice(trigger.trigger_price) } : [];
    }),
  }));
  return {
    // What is of an unknown side is neither.
    trades: trades?.flatMap(({ timestamp: time, side: told }) => {
      const side = sides[told];
      return side ? { time, side } : [];
    }),
    placedOrders: orders.flatMap((order) => {
      const { price: told, side: toldSide } = order;
      const [price, side] = [shownPrice(told), sides[toldSide]];
      return side && price > 0 ? { price, side, ...('isOfBot' in order && { isOfBot: true }) } : [];
    }),
    positionLimitLines: [...byHand, ...oneClick].flatMap((held) => [
      ...buildHandleLines({
        averagePrice: Number(held.averagePrice ?? 0),
        colors,
        formatPrice,
        translate: st,
      }),
      ...lineAt(held.liquidationPrice, st('future_grid_liquidation_price'), theme.colorWarning),
      ...exitLines(held, 'tp'),
      ...exitLines(held, 'sl'),
    ]),
  };
};
