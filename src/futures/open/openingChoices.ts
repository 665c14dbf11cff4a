import { useEffect, useEffectEvent, useState } from 'react';
import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { DefaultMaxLeverage, useLeverageConfigRow } from '@/futures/pair/leverageTiers';
import { StorageUtils } from '@/network/store/StorageUtils';
import { useAppPreferences } from '@/order/choices/appPreferences';

// What the one-click form remembers from one opening to the next.

const leverageKey = 'SimpleFuturesLeverageKey';
const investKey = 'SimpleFuturesInvestKey';
const reserveKey = 'SimpleFuturesReverseMargin';

export const setLocalDefaultLeverage = (leverage: number) =>
  StorageUtils.setString(leverageKey, String(leverage));
/** A 10 is another amount in each margin coin. */
export const setLocalDefaultInvest = (coin: string, invest: string) =>
  StorageUtils.setString(`${investKey}/${coin}`, invest);
/** Empty when the user has cleared it. */
export const setLocalDefaultReverseMargin = (coin: string, margin: string) =>
  StorageUtils.setString(`${reserveKey}/${coin}`, margin);

/** The chosen leverage, as far as the pair allows it. `onExceeded` hears when the pair allows less than was chosen. */
export const useLeverage = (
  { symbol }: { symbol: string },
  onExceeded?: (maxLeverage: number) => void,
): [leverage: number, setLeverage: (leverage: number, persist?: boolean) => void] => {
  const [chosen, setChosen] = useState(
    () => Number(StorageUtils.getString(leverageKey)) || DefaultMaxLeverage,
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

interface Begin {
  /** The margin coin. */
  coin: string;
  /** For who has never opened a position with it; it may become known late. */
  defaultInvest?: string;
}

/** The setter changes the form only: a confirmed choice is stored by whoever has asked for it. */
export const useInvestInfo = ({
  coin,
  defaultInvest = '',
}: Begin): [InvestInfo, (investInfo: InvestInfo) => void] => {
  const hasReserve = useAppPreferences('extraMarginSwitch');
  const [typed, setTyped] = useState<{ coin: string; investInfo: InvestInfo }>();
  const investInfo =
    typed?.coin === coin
      ? typed.investInfo
      : {
          invest: StorageUtils.getString(`${investKey}/${coin}`) || defaultInvest,
          reverseMargin: hasReserve ? StorageUtils.getString(`${reserveKey}/${coin}`) || '' : undefined,
        };
  return [investInfo, (next) => setTyped({ coin, investInfo: next })];
};
