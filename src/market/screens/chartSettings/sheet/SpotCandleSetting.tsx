import { useEffect, useRef } from 'react';
import { SingleBottomSheetModal, type SingleSheet } from '@/component/sheet/SingleBottomSheetModal';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { Indicator } from '@/market/chart/indicators/Indicator';
import { useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { KlineIndicatorSetting } from './KlineIndicatorSetting';

interface Props {
  /** Undefined for charts of calculated prices. */
  symbol?: ExchangeSymbol;
  /** The chart can show the user's orders and positions. */
  hasUserMarks: boolean;
  isVisible: boolean;
  onHide: () => void;
}

/** Sheet with the settings of a chart, also of futures. */
export const SpotCandleSetting = ({ symbol, hasUserMarks, isVisible, onHide }: Props) => {
  const sheet = useRef<SingleSheet>(null);
  const setting = useIndicatorData();
  useEffect(() => {
    if (isVisible) sheet.current?.present();
    else sheet.current?.dismiss();
  }, [isVisible]);
  return (
    <SingleBottomSheetModal ref={sheet} name="chart-settings" onDismiss={onHide}>
      <KlineIndicatorSetting
        symbol={symbol}
        // The sheet lists `sub1` first among the indicators below the candles. This is always the volume, whatever is stored.
        indicatorSetting={{ ...setting, sub1: Indicator.vol }}
        enableShowOrder={hasUserMarks}
        hideAction={onHide}
      />
    </SingleBottomSheetModal>
  );
};
