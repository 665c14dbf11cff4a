/*
 * Merges the user's manual orders in a pair with those of the selected bots into one list for the
 * chart. The chart settings and the bot selection decide which groups are shown, and a hidden
 * group is neither requested nor returned.
 */
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { futuresBotOrders } from '@/bot/list/futuresBotOrders';
import { useCustomOrders } from '@/futures/orders/customOrders';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { getPlacedOrderDisplay, PlacedOrderStrategyIdType } from '@/market/chart/placedOrderDisplay';
import { useSelectedBotIds } from '@/market/chart/selectedBotIds';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

/** Orders that the chart shows: manual ones, and those of the selected bots. Prices and sides are those of the traded pair. */
export const useMarkedOrders = (pair: ExchangeSymbol, isActive: boolean) => {
  const { symbol, base, quote } = pair;
  const { showOrderInfo } = useIndicatorData();
  const [selectedBotIds] = useSelectedBotIds(base, quote, { userId: useAccountInfoUserId(), isFuture: true });
  // Coin-margined pairs have no setting for bots, so an earlier choice is ignored.
  const botIds = SymbolUtils.isFuturesCMSymbol(pair) ? undefined : selectedBotIds;
  const { isShown, kind } = getPlacedOrderDisplay({ isFuture: true, botIds, isManualShown: showOrderInfo });
  // Both flags test for the opposite kind, so a kind that is neither bot nor manual shows both
  // groups.
  const showsManual = isShown && kind !== PlacedOrderStrategyIdType.bot;
  const showsBots = isShown && kind !== PlacedOrderStrategyIdType.manual;
  const manualOrders = useCustomOrders(isActive && showsManual);
  const { data: botOrders } = useQuery({
    ...futuresBotOrders({ base, quote }, botIds),
    enabled: isActive && showsBots,
    refetchInterval: 5000,
    keepPreviousData: true,
  });
  // The manual orders are not requested by pair, so those of other pairs are removed here.
  const markedManualOrders = showsManual
    ? (manualOrders ?? []).filter((order) => order.symbol === symbol)
    : [];
  // The flag is tested again so that orders the query still holds don't appear while bots are
  // hidden. Sides are put in upper case because useFuturesMarks looks them up as BUY and SELL, and
  // toFixed writes small prices without an exponent.
  const markedBotOrders = (showsBots ? (botOrders ?? []) : []).flatMap(({ orders }) =>
    orders.map(({ exchangeCustomOrder: order }) => ({
      price: new SafeDecimal(order.price).toFixed(),
      side: order.side.toUpperCase(),
      isOfBot: true,
    })),
  );
  return [...markedManualOrders, ...markedBotOrders];
};
