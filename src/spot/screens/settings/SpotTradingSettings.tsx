/*
 * Shows the switches for spot trading, either embedded in another view or in a sheet of their own.
 * Each row gets just the name of its preference, so closing the sheet has nothing to save.
 */
import { useStr } from '@/base/texts/translate';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { PreferenceSwitch } from '@/trade_api/views/PreferenceSwitch';
import { ShareControlSetting } from '@/trade_api/views/ShareControlSetting';

/** What is asked and shown when trading on the spot market. Each change holds at once. */
export const SpotTradingSettings = () => {
  const st = useStr();
  return (
    <>
      <PreferenceSwitch name="spotTradeOrder" title={st('setting_trading_conform')} />
      <PreferenceSwitch
        name="enableSpotLargeOrderSlippageConfirm"
        title={st('large_order_slippage_confirm_title')}
      />
      <PreferenceSwitch name="enableSwapSlippageConfirm" title={st('swap_slippage_confirm_title')} />
      <PreferenceSwitch name="showSpotMaxBuySellAmount" title={st('show_max_buy_sell_amount_setting')} />
      <PreferenceSwitch name="showSpotEstimatedFee" title={st('show_spot_order_fee')} />
      <ShareControlSetting name="percentageRateSetting" />
    </>
  );
};

const SettingsSheet = ({ onClose }: { onClose: () => void }) => (
  <SheetFrame title={useStr()('spot_page_settings')} onClose={onClose}>
    <SpotTradingSettings />
  </SheetFrame>
);

export const openSpotTradingSettings = () => {
  // The arrow function delays reading `close` until the sheet is closed. Passing `close` directly
  // would read the constant before `openSheet` has returned, which throws.
  const close = openSheet(<SettingsSheet onClose={() => close()} />, [560]);
};
