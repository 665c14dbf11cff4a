import { useEffect, useEffectEvent, useState } from 'react';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { StorageUtils } from '@/network/store/StorageUtils';
import { DefaultMaxLeverage, useLeverageConfigRow } from '../pair/leverageTiers';
import { type OneClickOrderMode, SimpleFutures, type TPSLMode } from '../terms/oneClick';
import type { InvestInfo } from './SimpleFuturesTPSLUtils';

// What the one-click form remembers from one opening to the next, for all pairs.

const leverageKey = 'SimpleFuturesLeverageKey';
const investKey = 'SimpleFuturesInvestKey';
const reserveKey = 'SimpleFuturesReverseMargin';
const modeKey = 'SimpleFuturesModeKey';
const tpslModeKey = 'SimpleFuturesTPSLModeKey_';

export const setLocalDefaultLeverage = (leverage: number) =>
  StorageUtils.setString(leverageKey, String(leverage));
export const setLocalDefaultInvest = (invest: string) => StorageUtils.setString(investKey, invest);
/** Empty when the user has cleared it. */
export const setLocalDefaultReverseMargin = (margin: string) => StorageUtils.setString(reserveKey, margin);

/** The chosen leverage, as far as the pair allows it. `onExceeded` hears when the pair allows less than was chosen. */
export const useLeverage = (
  { symbol }: { symbol: string },
  onExceeded?: (maxLeverage: number) => void,
): [leverage: number, setLeverage: (leverage: number, persist?: boolean) => void] => {
  const [chosen, setChosen] = useState(
    () => new SafeDecimal(StorageUtils.getString(leverageKey)).toNumber() || DefaultMaxLeverage,
  );
  const { realMaxLeverage } = useLeverageConfigRow(symbol);
  const isExceeded = realMaxLeverage !== undefined && chosen > realMaxLeverage;
  const tellExceeded = useEffectEvent((most: number) => onExceeded?.(most));
  useEffect(() => {
    if (isExceeded) tellExceeded(realMaxLeverage);
  }, [isExceeded, realMaxLeverage]);
  return [
    realMaxLeverage === undefined ? DefaultMaxLeverage : Math.min(chosen, realMaxLeverage),
    (leverage, persist = true) => {
      setChosen(leverage);
      if (persist) setLocalDefaultLeverage(leverage);
    },
  ];
};

const readInvest = (defaultInvest: string): InvestInfo => ({
  invest: StorageUtils.getString(investKey) || defaultInvest,
  reverseMargin: StorageUtils.getString(reserveKey) || undefined,
});

/** The setter changes the form only: a confirmed choice is stored by whoever has asked for it. */
export const useInvestInfo = ({ defaultInvest = '10' } = {}): [
  InvestInfo,
  (investInfo: InvestInfo) => void,
] => {
  const [shown, setShown] = useState(() => ({ defaultInvest, investInfo: readInvest(defaultInvest) }));
  const isCurrent = shown.defaultInvest === defaultInvest;
  const current = isCurrent ? shown : { defaultInvest, investInfo: readInvest(defaultInvest) };
  if (!isCurrent) setShown(current);
  return [current.investInfo, (investInfo) => setShown({ defaultInvest, investInfo })];
};

const memberOf = <Name extends string>(names: Record<string, Name>, text?: string): Name | undefined =>
  Object.values(names).find((name) => name === text);

export const useMode = (initial: OneClickOrderMode = 'Market') =>
  useState(() => memberOf(SimpleFutures.OrderMode, StorageUtils.getString(modeKey)) ?? initial);

/** A fixed mode is not looked up. */
export const useTPSLMode = (keySuffix: string, fixed?: TPSLMode) =>
  useState(
    () =>
      fixed ??
      memberOf(SimpleFutures.TPSLMode, StorageUtils.getString(tpslModeKey + keySuffix)) ??
      'simple_rate',
  );
