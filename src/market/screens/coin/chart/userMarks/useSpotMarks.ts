import { useAccountInfoUserId } from '@/account/state/accountHooks';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { getPlacedOrderDisplay, PlacedOrderStrategyIdType } from '@/market/chart/placedOrderDisplay';
import { useSelectedBotIds } from '@/market/chart/selectedBotIds';
import type { PriceMarks } from '@/market/views/chart/VelkorKlineView';
import { toOptionalText } from '@/network/answer/fields';
import { isDollar } from '@/network/edition/dollarCoins';
import { useQuery } from '@/network/query/useQuery';
import { _convertOrderObservable } from '@/spot/orders/orderRequests';
import type { SpotOrder } from '@/spot/orders/SpotOrder';
import { useOpenOrders } from '@/spot/orders/useOpenOrders';
import { useCoinOverViewData } from '@/wallet/worth/costPrices';

const { bot, manual } = PlacedOrderStrategyIdType;

/** Query for the user's open orders in a pair. `includeStrategy` adds those of bots. */
const openOrdersOf = (
  { base, quote }: Pick<ExchangeSymbol, 'base' | 'quote'>,
  { includeStrategy }: { includeStrategy: boolean },
) => ({
  key: ['spotOrders', 'chart', base, quote, includeStrategy],
  // `true` selects the open orders.
  queryFn: () => _convertOrderObservable({ base, quote, includeStrategy }, true),
});

const botIdOf = ({ originOrderData }: SpotOrder) => toOptionalText(originOrderData?.strategy_id);

/** Ids of bots with open orders in a pair. */
export const useBotsWithOrders = (pair: ExchangeSymbol): string[] => [
  ...new Set(
    useQuery(openOrdersOf(pair, { includeStrategy: true })).data?.flatMap((order) => botIdOf(order) ?? []),
  ),
];

/** Filters orders: manual ones, those of bots, or all. `botIds` leaves out the orders of other bots. */
const filterOrders = (
  orders: readonly SpotOrder[],
  kind: PlacedOrderStrategyIdType,
  botIds?: readonly string[],
) =>
  orders.filter((order) => {
    const botId = botIdOf(order);
    if (botId === undefined) return kind !== bot;
    return kind !== manual && (botIds?.includes(botId) ?? true);
  });

/**
 * Whether charts of a spot pair can show the user's average price. It is in dollars, so it is only comparable in pairs that are
 * quoted in a dollar coin. Leveraged tokens have none.
 */
export const hasAveragePrice = ({ quote, isLeverage }: ExchangeSymbol): boolean =>
  isDollar(quote) && !isLeverage;

/** The user's open orders in a spot pair, and the average price at which the user has bought the coin. */
export const useSpotMarks = (pair: ExchangeSymbol): PriceMarks => {
  const { base, quote } = pair;
  const { showSpotBotOrderInfo, showSpotManualOrderInfo, showSpotPositionsPrice } = useIndicatorData();
  const [selectedBots] = useSelectedBotIds(base, quote, { userId: useAccountInfoUserId(), isFuture: false });
  // The bots whose orders are shown: all if undefined, as before the user's first selection, and none if empty.
  const botIds = showSpotBotOrderInfo ? selectedBots : [];
  const { isShown, kind } = getPlacedOrderDisplay({
    isFuture: false,
    botIds,
    isManualShown: showSpotManualOrderInfo,
  });
  const includeStrategy = kind !== manual;
  const { data: orders } = useOpenOrders(openOrdersOf(pair, { includeStrategy }), isShown);

  const [, averagePrice] = useCoinOverViewData(
    showSpotPositionsPrice && hasAveragePrice(pair) ? base : undefined,
  );

  const placedOrders =
    isShown && orders
      ? filterOrders(orders, kind, botIds).flatMap((row) => {
          const { price, side } = row.exchangeCustomOrder;
          return price && side ? { price, side, ...(botIdOf(row) && { isOfBot: true }) } : [];
        })
      : [];
  return { placedOrders, averagePrice };
};
