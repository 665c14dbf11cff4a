import { from, map, type Observable, of, tap } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { edits } from '@/change/basis';
import { change } from '@/change/change';
import { reportOutcome } from '@/change/reportOutcome';
import { type Data, dataOf, defineRecord, flagOf } from '@/network/answer/fields';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { hosts, question, sendChange } from '@/network/request/ask';
import { StorageUtils } from '@/network/store/StorageUtils';

/** What the card of a futures grid can show, and whether it does until the user has chosen. */
export const defaultConfig = {
  startPrice: true,
  liqPrice: true,
  extraMargin: true,
  note: true,
  totalArbitrages: true,
  /** How far away the liquidation price is. */
  liqPriceOffsets: false,
  avgPrice: false,
  breakevenPoint: false,
  TPOrSL: false,
  triggeredAddOrReduce: false,
  triggeredPaused: false,
};
export type CardFields = typeof defaultConfig;

const type = ExchangeOrderType.gridV4Futures;

export const getBotCustomizationsConfigAPI = (query: {
  hm_order_type: string;
}): Observable<{ bot_config_future_grid: Data }> =>
  question(`${hosts().balanceApiHostV2}/bot_customizations`, query).pipe(
    map(defineRecord({ bot_config_future_grid: { read: dataOf } })),
  );

export const setBotCustomizationsConfigAPI = (botConfig: CardFields, once?: string) =>
  sendChange(
    `${hosts().balanceApiHostV2}/bot_customizations`,
    { hm_order_type: type, bot_config_future_grid: botConfig },
    { once },
  );

/** Shown until the server has answered, to the user whose choice it is. */
const place = (userId: string) => `futures_grid_card/${userId}`;

/**
 * What the record doesn't name is as it was at first. What it tells beyond that is of a later version, and goes back as it came.
 */
const toFields = (answer: unknown): CardFields => {
  const told = dataOf(answer);
  const fields = Object.entries(defaultConfig).map(([name, isShown]) => [
    name,
    flagOf(told[name] ?? isShown),
  ]);
  return { ...defaultConfig, ...told, ...Object.fromEntries(fields) };
};

/** Asked once in a run, however many cards there are. */
const cardFields = (userId: string): Question<CardFields> => ({
  key: ['futuresGridCard', userId],
  ask: () =>
    getBotCustomizationsConfigAPI({ hm_order_type: type }).pipe(
      map(({ bot_config_future_grid }) => toFields(bot_config_future_grid)),
      tap((fields) => StorageUtils.setObject(place(userId), fields)),
    ),
  freshFor: Infinity,
});

/** The figures that the user has chosen for the cards of futures grids. */
export const useFGOrderConfig = (isActive = true) => {
  const userId = useAccountInfoUserId();
  const asked = cardFields(userId ?? '');
  const { data, error, isFetching, refetch } = useQuery({ ...asked, enabled: isActive && Boolean(userId) });
  const config = data ?? toFields(userId && StorageUtils.getObject<unknown>(place(userId)));
  return {
    config,
    /** False while loading: the request contains all fields. */
    isKnown: data !== undefined && !isFetching && !error,
    error,
    fetchConfig: () => void refetch(),
    updateConfig: (botConfig: CardFields) =>
      change({
        lockKey: 'bot/cards',
        what: 'bot.cardFields',
        choice: botConfig,
        basis: edits({ seen: config, load: () => from(queries.fetch({ ...asked, freshFor: 0 })) }),
        steps: async (chosen, { send }) => {
          const answer = await send(
            (once) => setBotCustomizationsConfigAPI(chosen, once),
            // Repeating the request changes nothing.
            () => of(undefined),
          );
          // The next request contains this choice, too.
          await queries.refresh(asked.key);
          return answer;
        },
        tell: (end) => {
          if (end.end !== 'accepted') void queries.refresh(asked.key);
          reportOutcome()(end);
        },
      }),
  };
};
