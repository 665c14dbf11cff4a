import { useEffect, useEffectEvent, useState } from 'react';
import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { DefaultMaxLeverage, useLeverageConfigRow } from '@/futures/pair/leverageTiers';
import { StorageUtils } from '@/network/store/StorageUtils';
import { useAppPreferences } from '@/order/choices/appPreferences';

// Values that the one-click form keeps for the next position.

const leverageKey = 'SimpleFuturesLeverageKey';
const investKey = 'SimpleFuturesInvestKey';
const reserveKey = 'SimpleFuturesReverseMargin';

export const setLocalDefaultLeverage = (leverage: number) =>
  StorageUtils.setString(leverageKey, String(leverage));
/** Stored per margin coin, as the same number is worth more in another one. */
export const setLocalDefaultInvest = (coin: string, invest: string) =>
  StorageUtils.setString(`${investKey}/${coin}`, invest);
/** Stores an empty value if the user has cleared the field. */
export const setLocalDefaultReverseMargin = (coin: string, margin: string) =>
  StorageUtils.setString(`${reserveKey}/${coin}`, margin);

/** The selected leverage, limited to the pair's maximum. `onExceeded` is called if the selected one was higher. */
export const useLeverage = (
  { symbol }: { symbol: string },
  onExceeded?: (maxLeverage: number) => void,
): [leverage: number, setLeverage: (leverage: number, persist?: boolean) => void] => {
  const [chosen, setChosen] = useState(
    () => Number(StorageUtils.getString(leverageKey)) || DefaultMaxLeverage,
  );
  const { realMaxLeverage } = useLeverageConfigRow(symbol);
  const isExceeded = realMaxLeverage !== undefined && chosen > realMaxLeverage;
  const reportExceeded = useEffectEvent((most: number) => onExceeded?.(most));
  useEffect(() => {
    if (isExceeded) reportExceeded(realMaxLeverage);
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
  /** Margin coin. */
  coin: string;
  /** For users without a stored value. Can be undefined at first. */
  defaultInvest?: string;
}

/** The setter only changes the form. To store a confirmed value, call `setLocalDefaultInvest`. */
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
