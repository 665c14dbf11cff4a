import { defer, filter, forkJoin, from, map, type Observable } from 'rxjs';
import { change } from '@/change/change';
import { expectUnchanged, isSame } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { changeFutures, queryFutures } from '@/futures/requests';
import { defineRecord, enumValue, numberOrNaN } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { malformedReplyError } from '@/network/request/reply';
import { FutureMarginType } from '@/order/terms';
import { customAssets, refreshAccountDetail } from './futuresAccount';
import { refetchAccount } from './livePosition';
import { isMissingMarginStillAcceptable } from './missingMargin';
import { getSymbolMode, setSymbolMode } from './symbolModes';

/**
 * Leverage and margin mode that the user has selected for a pair. `COMPLETELY_ISOLATED` is the one-click mode: each order opens a
 * position of its own, with its own margin.
 */
export interface SymbolSettings {
  symbol: string;
  leverage: number;
  marginType: FutureMarginType;
}

const readConfig = defineRecord({ leverage: numberOrNaN(), isolated_mode: enumValue(FutureMarginType) });

const fetchSettings = (symbol: string): Observable<SymbolSettings> =>
  queryFutures('/symbol_config', { symbol }).pipe(
    map((response) => {
      const { leverage, isolated_mode } = readConfig(response);
      // Rejects a missing leverage, too: it is NaN.
      if (!(leverage > 0)) throw malformedReplyError(response);
      // The one-click mode is only stored on the device: the server returns another mode for the pair.
      const isOneClick = getSymbolMode(symbol) === 'COMPLETELY_ISOLATED';
      const marginType = isOneClick ? 'COMPLETELY_ISOLATED' : isolated_mode;
      if (marginType === 'unknown') throw malformedReplyError(response);
      return { symbol, leverage, marginType };
    }),
  );

export const symbolSettingsOf = (symbol: string): ServerQuery<SymbolSettings> => ({
  key: ['futuresSettings', symbol],
  queryFn: () => fetchSettings(symbol),
  staleTime: minute,
});

/** Undefined until the server has responded. Retried every 5 seconds, as orders need it. */
export const useFuturesSymbolTradeInfo = (symbol: string, isActive = true): SymbolSettings | undefined => {
  const settings = symbolSettingsOf(symbol);
  return useQuery({
    ...settings,
    enabled: isActive && symbol !== '',
    refetchInterval: (known) => (known ? settings.staleTime : 5000),
  }).data;
};

/** Lock shared by changes of leverage and margin mode. */
export const settingsLockKey = (symbol: string) => `futures/settings/${symbol}`;

const refreshAfterChange = async (symbol: string) => {
  refreshAccountDetail();
  await queries.refresh(symbolSettingsOf(symbol).key);
};

interface LeverageChoice {
  symbol: string;
  leverage: number;
}

/** `seenSettings`: those that the form displayed, undefined if it displayed none. */
const areSettingsUnchanged = async (symbol: string, seenSettings: SymbolSettings | undefined) =>
  !seenSettings || isSame(await queries.fetch({ ...symbolSettingsOf(symbol), staleTime: 0 }), seenSettings);

const positionsOf = (symbol: string) => customAssets.read()?.positionMap[symbol] ?? [];

/**
 * Sets the leverage of a pair. With a lower one, isolated positions need more margin, which the exchange takes from the balance.
 * Nothing is sent if that amount has grown since the user saw it, or if another device has changed `seenSettings`. `confirm` asks
 * the user first.
 */
export const updateFutureLeverageV2 = (
  requested: LeverageChoice,
  onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
  confirm?: () => Observable<boolean>,
  seenSettings?: SymbolSettings,
) =>
  change({
    lockKey: settingsLockKey(requested.symbol),
    kind: 'futures.leverage',
    choice: requested,
    precondition: expectUnchanged({
      displayed: { positions: positionsOf(requested.symbol), isUnchanged: true },
      load: () =>
        forkJoin({
          positions: defer(refetchAccount).pipe(map(() => positionsOf(requested.symbol))),
          isUnchanged: areSettingsUnchanged(requested.symbol, seenSettings),
        }),
      isStillAcceptable: (current, seen) =>
        current.isUnchanged &&
        isMissingMarginStillAcceptable(current.positions, seen.positions, requested.leverage),
    }),
    steps: async ({ symbol, leverage }, { askUser, send }) => {
      if (confirm) await askUser(confirm());
      await send<unknown>(
        (requestId) =>
          changeFutures('/symbol_config/leverage', { symbol, leverage: String(leverage) }, { requestId }),
        // Called after a lost response. Emits only if the leverage was changed.
        () => fetchSettings(symbol).pipe(filter((current) => current.leverage === leverage)),
      );
      await refreshAfterChange(symbol);
      return leverage;
    },
    onOutcome,
  });

interface MarginChoice {
  symbol: string;
  mode: FutureMarginType;
}

/**
 * Sets the margin mode of a pair. The one-click mode `COMPLETELY_ISOLATED` is only stored on the device, and doesn't affect the
 * pair's other positions. Nothing is sent if another device has changed `seenSettings`.
 */
export const setSymbolMarginType = (
  requested: MarginChoice,
  onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
  seenSettings?: SymbolSettings,
) =>
  change({
    lockKey: settingsLockKey(requested.symbol),
    kind: 'futures.marginMode',
    choice: requested,
    // The result of `load` has to equal `displayed`.
    precondition: expectUnchanged({
      displayed: true,
      load: () => from(areSettingsUnchanged(requested.symbol, seenSettings)),
    }),
    steps: async ({ symbol, mode }, { send }) => {
      if (mode !== 'COMPLETELY_ISOLATED')
        await send<unknown>(
          (requestId) =>
            changeFutures('/symbol_config/isolated_mode', { symbol, isolated_mode: mode }, { requestId }),
          // Not `fetchSettings`: for pairs in one-click mode, that returns the mode stored on the device.
          () =>
            queryFutures('/symbol_config', { symbol }).pipe(
              filter((response) => readConfig(response).isolated_mode === mode),
            ),
        );
      // Also for modes that the server knows, as this ends the one-click mode.
      setSymbolMode(symbol, mode);
      await refreshAfterChange(symbol);
      return mode;
    },
    onOutcome,
  });
