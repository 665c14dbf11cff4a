import { from, map, type Observable, of, tap } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { change } from '@/change/change';
import { expectUnchanged } from '@/change/precondition';
import { reportOutcome } from '@/change/reportOutcome';
import { type Data, defineRecord, toBoolean, toRecordOrEmpty } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { hosts, sendChange, sendQuery } from '@/network/request/requests';
import { StorageUtils } from '@/network/store/StorageUtils';

/** Fields on the cards of futures grids, with their default visibility. The server stores the user's choice under these names. */
export const defaultConfig = {
  startPrice: true,
  liqPrice: true,
  extraMargin: true,
  note: true,
  /** Number of trades. */
  totalArbitrages: true,
  /** Distance to the liquidation price. */
  liqPriceOffsets: false,
  avgPrice: false,
  breakevenPoint: false,
  TPOrSL: false,
  /** Prices at which the bot increases or reduces its position. */
  triggeredAddOrReduce: false,
  /** Prices at which the bot pauses. */
  triggeredPaused: false,
};
export type CardFields = typeof defaultConfig;

const type = ExchangeOrderType.gridV4Futures;

export const getBotCustomizationsConfigAPI = (query: {
  hm_order_type: string;
}): Observable<{ bot_config_future_grid: Data }> =>
  sendQuery(`${hosts().balanceApiHostV2}/bot_customizations`, query).pipe(
    map(defineRecord({ bot_config_future_grid: { read: toRecordOrEmpty } })),
  );

export const setBotCustomizationsConfigAPI = (botConfig: CardFields, requestId?: string) =>
  sendChange(
    `${hosts().balanceApiHostV2}/bot_customizations`,
    { hm_order_type: type, bot_config_future_grid: botConfig },
    { once: requestId },
  );

/** Storage key of the last known choice, shown until the server responds. */
const storageKey = (userId: string) => `futures_grid_card/${userId}`;

/** Missing fields get their defaults. Unknown fields of later versions are kept, as the whole record is sent back. */
const toFields = (response: unknown): CardFields => {
  const received = toRecordOrEmpty(response);
  const fields = Object.entries(defaultConfig).map(([name, isVisibleByDefault]) => [
    name,
    toBoolean(received[name] ?? isVisibleByDefault),
  ]);
  return { ...defaultConfig, ...received, ...Object.fromEntries(fields) };
};

/** Loaded once per app start and shared by all cards. */
const cardFields = (userId: string): ServerQuery<CardFields> => ({
  key: ['futuresGridCard', userId],
  queryFn: () =>
    getBotCustomizationsConfigAPI({ hm_order_type: type }).pipe(
      map(({ bot_config_future_grid }) => toFields(bot_config_future_grid)),
      tap((fields) => StorageUtils.setObject(storageKey(userId), fields)),
    ),
  staleTime: Infinity,
});

/** The user's choice of fields for the cards of futures grids. */
export const useFGOrderConfig = (isActive = true) => {
  const userId = useAccountInfoUserId();
  const fieldsQuery = cardFields(userId ?? '');
  const { data, error, isFetching, refetch } = useQuery({
    ...fieldsQuery,
    enabled: isActive && Boolean(userId),
  });
  const config = data ?? toFields(userId && StorageUtils.getObject<unknown>(storageKey(userId)));
  return {
    config,
    /** False while loading. Until then, changes would overwrite unknown fields, as a request contains all of them. */
    isKnown: data !== undefined && !isFetching && !error,
    error,
    fetchConfig: () => void refetch(),
    updateConfig: (botConfig: CardFields) =>
      change({
        lockKey: 'bot/cards',
        kind: 'bot.cardFields',
        choice: botConfig,
        precondition: expectUnchanged({
          displayed: config,
          load: () => from(queries.fetch({ ...fieldsQuery, staleTime: 0 })),
        }),
        steps: async (selectedFields, { send }) => {
          const response = await send(
            (requestId) => setBotCustomizationsConfigAPI(selectedFields, requestId),
            // No search after a lost response: repeating the request is harmless.
            () => of(undefined),
          );
          // Awaited, so that the next change starts from this choice.
          await queries.refresh(fieldsQuery.key);
          return response;
        },
        onOutcome: (outcome) => {
          if (outcome.status !== 'accepted') void queries.refresh(fieldsQuery.key);
          reportOutcome()(outcome);
        },
      }),
  };
};
