import { useEffect } from 'react';
import { type OrderPage, queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { botOrders, botQueryKey, useBotOrder } from '@/bot/live/botOrders';
import { minute } from '@/network/clock/spans';
import { usePages } from '@/network/query/useQuery';

/**
 * Returns the bot of a balance row, which itself contains only the id and type. If it isn't cached, loads the list of bots page
 * by page, once for all visible rows. `isBot` is false for other investments, such as earn products.
 */
export const useBotOfBalance = (id: string, isBot: boolean) => {
  const bot = useBotOrder(id);
  const isMissing = isBot && !bot;
  const { hasNextPage, isFetching, isError, fetchNextPage } = usePages<OrderPage, string | undefined>({
    key: [...botQueryKey, 'held'],
    // `storeFrom` stores the bots of each page, so that `useBotOrder` returns them.
    queryFn: (pageToken) =>
      botOrders.storeFrom(queryAllBotOrdersV5({ status: 'running', pageToken, include_dual_auto: true })),
    initialPageParam: undefined,
    getNextPageParam: ({ nextPageToken }) => nextPageToken,
    enabled: isMissing,
    // Name and coin of a bot rarely change, and the stream reports it.
    staleTime: 10 * minute,
  });
  const loadsNextPage = isMissing && hasNextPage && !isFetching && !isError;
  useEffect(() => {
    if (loadsNextPage) void fetchNextPage({ cancelRefetch: false });
  }, [loadsNextPage, fetchNextPage]);
  return isBot ? bot : undefined;
};
