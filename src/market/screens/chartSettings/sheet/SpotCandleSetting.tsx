import { useEffect, useRef } from 'react';
import { SingleBottomSheetModal, type SingleSheet } from '@/component/sheet/SingleBottomSheetModal';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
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
  useEffect(() => {
    if (isVisible) sheet.current?.present();
    else sheet.current?.dismiss();
  }, [isVisible]);
  return (
    <SingleBottomSheetModal ref={sheet} name="chart-settings" onDismiss={onHide}>
      <KlineIndicatorSetting symbol={symbol} enableShowOrder={hasUserMarks} hideAction={onHide} />
    </SingleBottomSheetModal>
  );
};
