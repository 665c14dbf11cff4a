/*
 * Opens a sheet about spot trading: fees and notes for one pair, then switches for preferences.
 * The pair matters only to the upper part, as the switches are addressed by name and don't depend
 * on it. One `onClose` is handed down from the opening function, both to the frame and to the link
 * that leaves for another page.
 */
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { PanelEntry, PanelNote, PanelValue } from '@/order/views/panelRows';
import { PreferenceSwitch } from '@/order/views/PreferenceSwitch';
import { ShareControlSetting } from '@/order/views/ShareControlSetting';
import { useSpotFees } from '@/spot/orders/fees';

interface Props {
  symbol: ExchangeSymbol;
  onClose: () => void;
}

/** Fees and other information about trading a pair. */
const AboutTrading = ({ symbol, onClose }: Props) => {
  const st = useStr();
  const num = useNum();
  const { maker, taker } = useSpotFees(symbol);
  // Rates are fractions: 0.001 is shown as 0.1 percent. The dashes stand only for a rate that is
  // undefined; a rate of 0 is still formatted as a number.
  const percent = (rate?: number) =>
    rate === undefined ? '--' : num(rate, { style: 'percent', precision: 4 });
  return (
    <>
      <PanelValue title={st('futures_more_fees')} value={`${percent(maker)} / ${percent(taker)}`} />
      <PanelEntry
        title={st('futures_more_join')}
        onPress={() => {
          // Closes first, so that the sheet doesn't stay open over the page that follows.
          onClose();
          navigate('PostsPage');
        }}
      />
      {USStocksTokenUtils.isUSStocksTokenSpot(symbol) && (
        <PanelNote title={st('futures_more_stocks')} text={st('futures_more_stocks_about')} />
      )}
    </>
  );
};

/** Preferences for spot trading, which are saved immediately. */
const SpotTradingSettings = () => {
  const st = useStr();
  return (
    <>
      <PreferenceSwitch name="spotTradeOrder" title={st('setting_trading_conform')} />
      <PreferenceSwitch
        name="enableSpotLargeOrderSlippageConfirm"
        title={st('large_order_slippage_confirm_title')}
      />
      <PreferenceSwitch
        // For conversions in the wallet, which have no settings of their own.
        name="enableSwapSlippageConfirm"
        title={st('swap_slippage_confirm_title')}
      />
      <PreferenceSwitch name="showSpotMaxBuySellAmount" title={st('show_max_buy_sell_amount_setting')} />
      <PreferenceSwitch name="showSpotEstimatedFee" title={st('show_spot_order_fee')} />
      <ShareControlSetting
        // Whether a slider or buttons select a percentage of the balance.
        name="percentageRateSetting"
      />
    </>
  );
};

const SettingsSheet = ({ symbol, onClose }: Props) => (
  <SheetFrame title={useStr()('spot_page_settings')} onClose={onClose}>
    <AboutTrading symbol={symbol} onClose={onClose} />
    <SpotTradingSettings />
  </SheetFrame>
);

export const openSpotTradingSettings = (symbol: ExchangeSymbol) => {
  // Analytics count the settings of spot and futures under one name.
  getTradeDependencyInstance().report('futures_more_click');
  // `close` is assigned only once `openSheet` returns, so the sheet gets a function that looks it
  // up when called, not its value.
  const close = openSheet(<SettingsSheet symbol={symbol} onClose={() => close()} />);
};
