import { useMemo, useState } from 'react';
import { StorageUtils } from '@/network/store/StorageUtils';
import { SetAppPreferences, useAppPreferences } from '@/trade_api/choices/appPreferences';
import type { TPSLInputMode, TPSLMode } from '../terms/oneClick';
import { parseStoredTPSL, type TPOrSLParams, type TPSLParams } from '../oneClick/TPSLParams';

const marketModeKey = 'SimpleFuturesTPSLKeyV2';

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

/** A side in a mode that the market form lacks starts anew. */
const keepMode = (side: TPOrSLParams | undefined, modes: readonly TPSLMode[]): TPOrSLParams | undefined =>
  side?.mode && !modes.includes(side.mode) ? { mode: 'simple_rate' } : side;

const readMarketForm = (): TPSLParams => {
  const stored = parseStoredTPSL(StorageUtils.getString(marketModeKey));
  if (!stored) return { profit: { mode: 'simple_rate' }, loss: { mode: 'simple_rate' } };
  const { profit, loss, ...rest } = stored;
  return {
    ...rest,
    profit: keepMode(profit, ['simple_rate', 'simple_trailing']),
    loss: keepMode(loss, ['simple_rate']),
  };
};

/** The market form keeps all of its settings; every other form shares its modes with the manual page. */
export const cacheTPSLOnOpen = ({
  value,
  isSFMarketMode,
}: {
  value: TPSLParams;
  isSFMarketMode: boolean;
}) => {
  if (isSFMarketMode) {
    StorageUtils.setObject(marketModeKey, value);
    return;
  }
  const { profit, loss } = value;
  if (profit?.mode) SetAppPreferences('tpInputMode', inputModes[profit.mode]);
  if (loss?.mode) SetAppPreferences('slInputMode', inputModes[loss.mode]);
};

/** A side keeps its value as long as its mode stays. */
const inMode = (side: TPOrSLParams | undefined, mode: TPSLMode): TPOrSLParams =>
  side?.mode === mode ? side : { mode };

/** The take-profit and stop-loss of a form that opens a position. */
export const useTPSLOnOpen = ({ isSFMarketMode = false } = {}) => {
  const profitMode = modeOf(useAppPreferences('tpInputMode'));
  const lossMode = modeOf(useAppPreferences('slInputMode'));
  const begin = () => ({ isSFMarketMode, typed: isSFMarketMode ? readMarketForm() : {} });
  const [held, setHeld] = useState<{ isSFMarketMode: boolean; typed: TPSLParams }>(begin);
  const current = held.isSFMarketMode === isSFMarketMode ? held : begin();
  if (current !== held) setHeld(current);
  const { typed } = current;
  const hold = (next: TPSLParams) => setHeld({ isSFMarketMode, typed: next });

  const TPSL = useMemo(
    (): TPSLParams =>
      isSFMarketMode
        ? typed
        : { ...typed, profit: inMode(typed.profit, profitMode), loss: inMode(typed.loss, lossMode) },
    [isSFMarketMode, typed, profitMode, lossMode],
  );

  return {
    TPSL,
    /** Changes what is given; with `replace`, nothing else stays in the form. */
    setTPSL: (partial: TPSLParams, replace = false) => {
      const value = { ...TPSL, ...partial };
      cacheTPSLOnOpen({ value, isSFMarketMode });
      hold(replace ? partial : value);
    },
    clearTPSLValue: () =>
      hold({
        profit: { mode: TPSL.profit?.mode ?? 'simple_rate' },
        loss: { mode: TPSL.loss?.mode ?? 'simple_rate' },
      }),
  };
};
