import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { usePartOfUserValue } from '@/base/store/userValue';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { futuresBotOrders } from '@/bot/list/futuresBotOrders';
import { customAssets } from '@/futures/account/futuresAccount';
import { exitsOf } from '@/futures/exits/displayedExits';
import { type ExitMode, exitPriceOf } from '@/futures/exits/exit';
import { exitUnits } from '@/futures/exits/exitUnits';
import { oneClickPositionToExit } from '@/futures/exits/oneClickPositionToExit';
import { exitKindOf } from '@/futures/exits/TPSLUtils';
import { closePriceOfStop } from '@/futures/exits/trailingStopInput';
import { hasPosition } from '@/futures/oneClick/figures';
import { useCurrentUserTrades } from '@/futures/oneClick/useCurrentUserTrades';
import { useCustomOrders } from '@/futures/orders/customOrders';
import { useOpenTriggers } from '@/futures/orders/liveTriggers';
import { useFeeRate } from '@/futures/pair/feeRates';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { buildChartPriceLines, type ChartPriceLine } from '@/market/chart/chartPriceLines';
import { useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { getPlacedOrderDisplay, PlacedOrderStrategyIdType } from '@/market/chart/placedOrderDisplay';
import { priceText } from '@/market/chart/priceText';
import { useSelectedBotIds } from '@/market/chart/selectedBotIds';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { displayedDecimals } from '@/market/pair/displayedDecimals';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { useTicker } from '@/market/ticker/useTicker';
import { klineColors } from '@/market/views/chart/klineColors';
import type { PriceMarks } from '@/market/views/chart/VelkorKlineView';
import { second } from '@/network/clock/spans';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { useOneClickPositionsOf } from './useOneClickPositionsOf';

/** Displayed prices of a position. Prices that are missing or 0 are unknown and get no line. */
interface MarkedPosition {
  averagePrice?: Numeric;
  liquidationPrice?: Numeric;
  exits: { kind: ExitMode | 'trailing'; price?: Numeric }[];
}

/** One-click positions in a pair. Their fields that end in `_for_ui` are already prices of the displayed pair. */
const useMarkedOneClickPositions = (
  symbol: ExchangeSymbol,
  displayedPair: ExchangeSymbol,
): MarkedPosition[] => {
  const { taker } = useFeeRate(symbol.symbol);
  return (useOneClickPositionsOf(symbol) ?? []).filter(hasPosition).map((order) => ({
    averagePrice: order.active_position_avg_price_for_ui,
    liquidationPrice: order.maint_price_for_ui,
    exits: exitsOf(order).map((exit) => ({
      kind: exitUnits[exit.by].isTrailing ? 'trailing' : exit.mode,
      price:
        order.expectedExitPrices?.[exit.id ?? exit.mode] ??
        exitPriceOf(exit, oneClickPositionToExit(order, displayedPair, taker)),
    })),
  }));
};

/** Orders that the chart shows: manual ones, and those of the selected bots. Prices and sides are those of the traded pair. */
const useDisplayedOrders = (pair: ExchangeSymbol, isActive: boolean) => {
  const { symbol, base, quote } = pair;
  const { showOrderInfo } = useIndicatorData();
  const [selectedBotIds] = useSelectedBotIds(base, quote, { userId: useAccountInfoUserId(), isFuture: true });
  // Coin-margined pairs have no setting for bots, so an earlier choice is ignored.
  const botIds = SymbolUtils.isFuturesCMSymbol(pair) ? undefined : selectedBotIds;
  const { isShown, kind } = getPlacedOrderDisplay({ isFuture: true, botIds, isManualShown: showOrderInfo });
  const manualOrders = useCustomOrders(isActive && isShown && kind !== PlacedOrderStrategyIdType.bot);
  const { data: botOrders } = useQuery({
    ...futuresBotOrders({ base, quote }, botIds),
    enabled: isActive && isShown && kind !== PlacedOrderStrategyIdType.manual,
    refetchInterval: 5000,
    keepPreviousData: true,
  });
  if (!isShown) return [];
  return [
    ...(kind === PlacedOrderStrategyIdType.bot ? [] : (manualOrders ?? [])).filter(
      (order) => order.symbol === symbol,
    ),
    ...(kind === PlacedOrderStrategyIdType.manual ? [] : (botOrders ?? [])).flatMap(({ orders }) =>
      orders.map(({ exchangeCustomOrder: order }) => ({
        price: new SafeDecimal(order.price).toFixed(),
        side: order.side.toUpperCase(),
        isOfBot: true,
      })),
    ),
  ];
};

/** Chart marks for a futures pair: open orders, entry prices, exits and liquidation prices. */
export const useFuturesMarks = (symbol: ExchangeSymbol): PriceMarks => {
  const isActive = usePageActive();
  const { trailPosition } = useIndicatorData();
  const st = useStr();
  const theme = useTheme();
  const orders = useDisplayedOrders(symbol, isActive);
  const fixedExits = useOpenTriggers('TP_SL', isActive) ?? [];
  const trailingStops = useOpenTriggers('TRACK_BACK', isActive) ?? [];
  const latestPrice = useTicker({
    base: symbol.base,
    quote: symbol.quote,
    isActive: isActive && trailPosition && trailingStops.some((stop) => stop.symbol === symbol.symbol),
    interval: second,
  })?.latest;
  // Only manual positions: one-click positions are separate records, which `useMarkedOneClickPositions` returns.
  const positions = usePartOfUserValue(
    customAssets,
    (account) => account?.positionMap[symbol.symbol],
    isActive,
  );
  const trades = useCurrentUserTrades(symbol, isActive);
  const mode = symbol.options?.futuresMode;
  const displayedPair = useSymbolForFuturesMode(symbol, mode);
  const oneClick = useMarkedOneClickPositions(symbol, displayedPair);
  /** Converts a price of the traded pair. 0 if it is unknown. */
  const displayedPrice = (price?: string) => Number(parsePriceForMode(price, displayedPair, mode) ?? 0);
  // Coin-margined pairs are inverted: buying dollars sells the coin.
  const isInverted = SymbolUtils.isFuturesCMSymbol(symbol);
  const sides: Partial<Record<string, 'buy' | 'sell'>> = isInverted
    ? { SELL: 'buy', BUY: 'sell' }
    : { BUY: 'buy', SELL: 'sell' };

  const formatPrice = (price: number | string) => priceText(price, displayedDecimals(displayedPair));
  const colors = klineColors(theme);
  const lineAt = (value: Numeric | undefined, name: string, color: string): ChartPriceLine[] => {
    const price = Number(value ?? 0);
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
    trailing: [st('track_title'), theme.accent],
  } as const;
  /** Opacity of the area as a hexadecimal suffix of its colour: 15 % or 10 %. */
  const alpha = theme.isDark ? '26' : '1A';
  /** The area between the entry price and the farthest exit shows the possible profit or loss. */
  const exitLines = (
    { averagePrice, exits }: MarkedPosition,
    kind: keyof typeof exitNames,
  ): ChartPriceLine[] => {
    const [name, color] = exitNames[kind];
    const entryPrice = Number(averagePrice ?? 0);
    const lines = exits.flatMap((exit) => (exit.kind === kind ? lineAt(exit.price, name, color) : []));
    const distances = lines.map(({ price }) => Math.abs(price - entryPrice));
    const farthest = lines[distances.indexOf(Math.max(...distances))];
    if (!farthest || !entryPrice) return lines;
    // Trailing stops move with the market, so they have no area.
    return lines.map((line) =>
      line === farthest && kind !== 'trailing'
        ? { ...line, band: { to: entryPrice, color: color + alpha } }
        : line,
    );
  };
  const manualPositions = (positions ?? []).map(
    ({ position_id, position_side, avgPrice, maint_price }): MarkedPosition => ({
      averagePrice: displayedPrice(avgPrice),
      liquidationPrice: displayedPrice(maint_price),
      exits: [...fixedExits, ...trailingStops].flatMap((trigger) => {
        const kind = trigger.trigger_position_id === position_id && exitKindOf(trigger);
        if (!kind) return [];
        if (kind !== 'trailingStop') return { kind, price: displayedPrice(trigger.trigger_price) };
        const price = closePriceOfStop(trigger, { position_side }, latestPrice);
        return { kind: 'trailing', price: displayedPrice(price?.toFixed()) };
      }),
    }),
  );
  return {
    // Trades of unknown side are left out.
    trades: trades?.flatMap(({ timestamp: time, side: received }) => {
      const side = sides[received];
      return side ? { time, side } : [];
    }),
    placedOrders: orders.flatMap((order) => {
      const { price: received, side: receivedSide } = order;
      const [price, side] = [displayedPrice(received), sides[receivedSide]];
      return side && price > 0 ? { price, side, ...('isOfBot' in order && { isOfBot: true }) } : [];
    }),
    positionLimitLines: [...manualPositions, ...oneClick].flatMap((position) => [
      ...buildChartPriceLines({
        averagePrice: Number(position.averagePrice ?? 0),
        colors,
        formatPrice,
        translate: st,
      }),
      ...lineAt(position.liquidationPrice, st('future_grid_liquidation_price'), theme.colorWarning),
      ...exitLines(position, 'tp'),
      ...exitLines(position, 'sl'),
      ...(trailPosition ? exitLines(position, 'trailing') : []),
    ]),
  };
};
