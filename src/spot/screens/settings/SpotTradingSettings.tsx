import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SharePicker } from '@/component/choice/SharePicker';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SetAppPreferences, useAppPreferences } from '@/trade_api/choices/appPreferences';
import { PreferenceSwitch } from '@/trade_api/views/PreferenceSwitch';

const kinds = ['slider', 'tradeButton'] as const;

/** How a share of the balance is chosen, with a look at it. */
const PercentageRateSettingItem = () => {
  const st = useStr();
  const style = useStyle(styles);
  const kind = useAppPreferences('percentageRateSetting');
  return (
    <View style={style.choice}>
      <Text style={style.title}>{st('percentage_rate_setting')}</Text>
      <SliderTopBar
        items={[{ title: st('trade_slider') }, { title: st('trade_button') }]}
        index={kinds.indexOf(kind)}
        onSelected={(index) => SetAppPreferences('percentageRateSetting', kinds[index] ?? 'slider')}
      />
      <View aria-hidden style={style.preview}>
        <SharePicker label="" share={0.5} kind={kind} onChange={() => {}} />
      </View>
    </View>
  );
};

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
      <PreferenceSwitch name="showSpotMaxBuySellAmount" title={st('show_max_buy_sell_amount_setting')} />
      <PreferenceSwitch name="showSpotEstimatedFee" title={st('show_spot_order_fee')} />
      <PercentageRateSettingItem />
    </>
  );
};

const SettingsSheet = ({ onClose }: { onClose: () => void }) => (
  <SheetFrame title={useStr()('spot_page_settings')} onClose={onClose}>
    <SpotTradingSettings />
  </SheetFrame>
);

export const openSpotTradingSettings = () => {
  const close = openSheet(<SettingsSheet onClose={() => close()} />, [500]);
};

const styles = createStyles((t) => ({
  title: { fontSize: 16, lineHeight: 22, color: t.accent },
  choice: { gap: 12, paddingTop: 16 },
  preview: { pointerEvents: 'none' },
}));
