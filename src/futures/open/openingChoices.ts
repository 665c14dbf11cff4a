import { useEffect, useEffectEvent, useState } from 'react';
import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { DefaultMaxLeverage, useLeverageConfigRow } from '@/futures/pair/leverageTiers';
import { StorageUtils } from '@/network/store/StorageUtils';
import { useAppPreferences } from '@/order/choices/appPreferences';

// Values that the one-click form keeps for the next position.

const leverageKey = 'SimpleFuturesLeverageKey';
const investKey = 'SimpleFuturesInvestKey';
// "Reverse margin" is additional margin, which only moves the liquidation price away.
const additionalMarginKey = 'SimpleFuturesReverseMargin';

export const setLocalDefaultLeverage = (leverage: number) =>
  StorageUtils.setString(leverageKey, String(leverage));
/** Stored per margin coin, as the same number is worth more in another one. */
export const setLocalDefaultInvest = (coin: string, invest: string) =>
  StorageUtils.setString(`${investKey}/${coin}`, invest);
/** Stores an empty value if the user has cleared the field. */
export const setLocalDefaultReverseMargin = (coin: string, margin: string) =>
  StorageUtils.setString(`${additionalMarginKey}/${coin}`, margin);

/**
 * The selected leverage, limited to the pair's maximum. `onExceeded` is called if the selected one was higher. `persist`: also
 * selects the leverage for the next position.
 */
export const useLeverage = (
  { symbol }: { symbol: string },
  onExceeded?: (maxLeverage: number) => void,
): [leverage: number, setLeverage: (leverage: number, persist?: boolean) => void] => {
  const [selected, setSelected] = useState(
    () => Number(StorageUtils.getString(leverageKey)) || DefaultMaxLeverage,
  );
  const { realMaxLeverage } = useLeverageConfigRow(symbol);
  const isExceeded = realMaxLeverage !== undefined && selected > realMaxLeverage;
  const reportExceeded = useEffectEvent((max: number) => onExceeded?.(max));
  useEffect(() => {
    if (isExceeded) reportExceeded(realMaxLeverage);
  }, [isExceeded, realMaxLeverage]);
  return [
    // The default is displayed while loading. Orders can't be sent before.
    realMaxLeverage === undefined ? DefaultMaxLeverage : Math.min(selected, realMaxLeverage),
    (leverage, persist = true) => {
      setSelected(leverage);
      if (persist) setLocalDefaultLeverage(leverage);
    },
  ];
};

interface InitialValues {
  /** Margin coin. */
  coin: string;
  /** For users without a stored value. Can be undefined at first. */
  defaultInvest?: string;
}

/**
 * Investment and additional margin in the form, initially those of the last position with this margin coin. The setter only
 * changes the form. Confirmed values are stored by `setLocalDefaultInvest` and `setLocalDefaultReverseMargin`.
 */
export const useInvestInfo = ({
  coin,
  defaultInvest = '',
}: InitialValues): [InvestInfo, (investInfo: InvestInfo) => void] => {
  const hasAdditionalMargin = useAppPreferences('extraMarginSwitch');
  const [entered, setEntered] = useState<{ coin: string; investInfo: InvestInfo }>();
  const investInfo =
    entered?.coin === coin
      ? entered.investInfo
      : {
          invest: StorageUtils.getString(`${investKey}/${coin}`) || defaultInvest,
          reverseMargin: hasAdditionalMargin
            ? StorageUtils.getString(`${additionalMarginKey}/${coin}`) || ''
            : undefined,
        };
  return [investInfo, (next) => setEntered({ coin, investInfo: next })];
};
