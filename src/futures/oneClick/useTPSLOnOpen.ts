import { useEffect, useId, useState } from 'react';
import { Subject } from 'rxjs';
import { StorageUtils } from '@/network/store/StorageUtils';
import type { TPSLInputMode, TPSLMode } from '../terms/oneClick';
import { parseStoredTPSL, type TPOrSLParams, type TPSLParams } from './TPSLParams';

/** Under which the manual futures page keeps its choices, as the text of a record. */
export const FUTURES_TRADING_STORAGE = 'FUTURES_TRADING_STORAGE';
const marketModeKey = 'SimpleFuturesTPSLKeyV2';

interface TradingStorage {
  tpInputMode?: TPSLInputMode;
  slInputMode?: TPSLInputMode;
}

interface StorageChange {
  data: TradingStorage;
  /** Who has made it. */
  eventId: string;
}
/** Tells open forms of another one's choice. */
export const tpslTypeStorage$ = new Subject<StorageChange>();

const inputModes: Record<TPSLMode, TPSLInputMode> = {
  simple_rate: 'percent',
  simple_amount: 'pnl',
  simple_price: 'price',
  simple_trailing: 'trailing',
};
const modeOf = (inputMode?: TPSLInputMode): TPSLMode => {
  const names = Object.keys(inputModes) as TPSLMode[];
  return names.find((name) => inputModes[name] === inputMode) ?? 'simple_rate';
};

const byRate = (): TPSLParams => ({ profit: { mode: 'simple_rate' }, loss: { mode: 'simple_rate' } });

const fromTradingStorage = ({ tpInputMode, slInputMode }: TradingStorage): TPSLParams => ({
  profit: { mode: modeOf(tpInputMode) },
  loss: { mode: modeOf(slInputMode) },
});

/** A side in a mode that the market form lacks starts anew. */
const keepMode = (side: TPOrSLParams | undefined, modes: readonly TPSLMode[]): TPOrSLParams | undefined =>
  side?.mode && !modes.includes(side.mode) ? { mode: 'simple_rate' } : side;

const readStored = (isSFMarketMode: boolean): TPSLParams => {
  if (!isSFMarketMode) {
    const stored = StorageUtils.getObject<TradingStorage>(FUTURES_TRADING_STORAGE);
    return stored ? fromTradingStorage(stored) : byRate();
  }
  const stored = parseStoredTPSL(StorageUtils.getString(marketModeKey));
  if (!stored) return byRate();
  const { profit, loss, ...rest } = stored;
  return {
    ...rest,
    profit: keepMode(profit, ['simple_rate', 'simple_trailing']),
    loss: keepMode(loss, ['simple_rate']),
  };
};

interface Stored {
  value: TPSLParams;
  isSFMarketMode: boolean;
  eventId: string;
}

/** The market form keeps all of its settings; every other form shares its modes with the manual page. */
export const cacheTPSLOnOpen = ({ value, isSFMarketMode, eventId }: Stored) => {
  if (isSFMarketMode) {
    StorageUtils.setObject(marketModeKey, value);
    return;
  }
  const [tp, sl] = [value.profit?.mode, value.loss?.mode];
  if (!tp && !sl) return;
  const data = {
    ...StorageUtils.getObject<TradingStorage>(FUTURES_TRADING_STORAGE),
    ...(tp && { tpInputMode: inputModes[tp] }),
    ...(sl && { slInputMode: inputModes[sl] }),
  };
  StorageUtils.setObject(FUTURES_TRADING_STORAGE, data);
  tpslTypeStorage$.next({ data, eventId });
};

/** The side keeps its value as long as its mode stays. */
const withModeOf = (side: TPOrSLParams | undefined, wanted: TPOrSLParams | undefined) =>
  side?.mode === wanted?.mode ? side : wanted;

/** The take-profit and stop-loss of a form that opens a position. */
export const useTPSLOnOpen = ({ isSFMarketMode = false } = {}) => {
  const eventId = useId();
  const [held, setHeld] = useState(() => ({ isSFMarketMode, TPSL: readStored(isSFMarketMode) }));
  const isCurrent = held.isSFMarketMode === isSFMarketMode;
  const current = isCurrent ? held : { isSFMarketMode, TPSL: readStored(isSFMarketMode) };
  if (!isCurrent) setHeld(current);
  const { TPSL } = current;
  const hold = (next: TPSLParams) => setHeld({ isSFMarketMode, TPSL: next });

  useEffect(() => {
    if (isSFMarketMode) return undefined;
    const listening = tpslTypeStorage$.subscribe((changed) => {
      if (changed.eventId === eventId) return;
      const { profit, loss } = fromTradingStorage(changed.data);
      setHeld((last) => ({
        ...last,
        TPSL: {
          ...last.TPSL,
          profit: withModeOf(last.TPSL.profit, profit),
          loss: withModeOf(last.TPSL.loss, loss),
        },
      }));
    });
    return () => listening.unsubscribe();
  }, [isSFMarketMode, eventId]);

  return {
    TPSL,
    /** Changes what is given; with `replace`, nothing else stays in the form. */
    setTPSL: (partial: TPSLParams, replace = false) => {
      const value = { ...TPSL, ...partial };
      cacheTPSLOnOpen({ value, isSFMarketMode, eventId });
      hold(replace ? partial : value);
    },
    clearTPSLValue: () =>
      hold({
        profit: { mode: TPSL.profit?.mode ?? 'simple_rate' },
        loss: { mode: TPSL.loss?.mode ?? 'simple_rate' },
      }),
  };
};
