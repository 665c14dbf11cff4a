// Spare: no page uses this hook at present. The sheet for withdrawing all profits (`GridProfitReleaseAll`) has a list of its own.

import { useState } from 'react';
import { map } from 'rxjs';
import {
  ProfitBatchExtractor,
  ProfitBatchExtractorType,
  type ProfitOrder,
} from '@/bot/change/money/profitBatch';
import { typesWhere } from '@/bot/kinds/kinds';
import { rateOf } from '@/bot/profit/prices';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { toNumberOrZero } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';

/** Types of the grids whose profits are withdrawn together. An empty list stands for all grids. */
const batchTypes: Record<ProfitBatchExtractorType, readonly string[]> = {
  ALL: [],
  FUTURE_GRID: typesWhere(({ profitWithdrawalBatch }) => profitWithdrawalBatch === 'FUTURE_GRID'),
  SPOT_GRID: typesWhere(({ profitWithdrawalBatch }) => profitWithdrawalBatch === 'SPOT_GRID'),
};

const target = 'USDT';
/** In the quote coin. */
const profitOf = ({ hm_order_data }: ProfitOrder) => toNumberOrZero(hm_order_data.grid_profit);

const { getProfitOrderList, requestBatchProfitExtraction } = ProfitBatchExtractor;

/** Withdraws the grid profit of several bots at once. After a lost response, lower profits prove that it has succeeded. */
const extract = (orders: readonly ProfitOrder[], reportResult?: (outcome: ChangeOutcome) => void) =>
  change({
    lockKey: 'bot/profits',
    kind: 'bot.extract',
    choice: orders.map((order) => ({
      id: order.hm_order_id,
      type: order.hm_order_type,
      profit: profitOf(order),
    })),
    precondition: noPrecondition('takes out the profit that there is by then'),
    steps: (choice, { send }) =>
      send(
        (requestId) =>
          requestBatchProfitExtraction(
            choice.map(({ id, type }) => ({ hm_order_id: id, hm_order_type: type })),
            requestId,
          ),
        // Emits `{}` if the request has succeeded, and undefined otherwise.
        () =>
          getProfitOrderList().pipe(
            map((remainingOrders) => {
              const profits = new Map(remainingOrders.map((order) => [order.hm_order_id, profitOf(order)]));
              // A profit of 0 can't fall, and proves nothing.
              const bots = choice.filter(({ profit }) => profit > 0);
              const hasSucceeded =
                bots.length > 0 && bots.every(({ id, profit }) => (profits.get(id) ?? 0) < profit);
              return hasSucceeded ? {} : undefined;
            }),
          ),
      ),
    onOutcome: reportResult,
  });

/** Grids of a type with their profit in USDT, the selected ones, and the function for withdrawing their profit. */
export const useProfitBatchExtractor = (type: keyof typeof batchTypes = 'ALL') => {
  const { data, isLoading, error, refetch } = useQuery({
    key: ['grid profits', type],
    queryFn: () => getProfitOrderList(batchTypes[type]),
  });
  const [selectedIds, setSelectedIds] = useState<ReadonlySet<string>>(new Set());

  const quotes = new Set(data?.map(({ quote }) => quote));
  quotes.delete(target);
  const prices = useTickerBatch({ symbols: [...quotes].map((base) => ({ base, quote: target })) });
  const orders = (data ?? []).map((order) => {
    const rate = rateOf(prices, order.quote, target);
    return {
      ...order,
      /** Profit in USDT. Undefined until the price is loaded. */
      profitInTargetPair: rate && new SafeDecimal(profitOf(order)).times(rate).toNumber(),
    };
  });
  const pickedOrders = orders.filter(({ hm_order_id }) => selectedIds.has(hm_order_id));
  const profits = pickedOrders.map(({ profitInTargetPair }) => profitInTargetPair);

  return {
    orders,
    isLoading,
    error,
    refetch,
    pickedOrders,
    /** Total in USDT. Undefined if a price is missing. */
    total: profits.reduce((sum, profit) => {
      if (sum === undefined || profit === undefined) return undefined;
      return new SafeDecimal(sum).plus(profit).toNumber();
    }, 0),
    toggle: (id: string) =>
      setSelectedIds((ids) => new Set(ids.has(id) ? [...ids].filter((other) => other !== id) : [...ids, id])),
    extract: async (reportResult?: (outcome: ChangeOutcome) => void) => {
      const outcome = await extract(pickedOrders, reportResult);
      if (outcome.status === 'accepted') setSelectedIds(new Set());
      void queries.refresh(['grid profits']);
      return outcome;
    },
  };
};
