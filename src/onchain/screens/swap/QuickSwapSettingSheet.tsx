/*
 * Edits the slippage, speed and preset amounts of quick trades in a sheet. The values from the
 * props are copied into local state, where the inputs change them, so closing the sheet discards
 * the changes. Saving is possible while both groups of values are valid, and passes them to the
 * caller together, which stores and applies them.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { GAS_COIN } from '@/onchain/records/operations';
// Despite its name, this is a maximum.
import { MIN_DISPLAY_DECIMALS as maxDecimals } from '@/onchain/records/tokens';
import { isQuickSettingValid, type QuickSwapSetting } from '@/onchain/swap/quickSetting';
import type { SwapSettings } from '@/onchain/swap/settings';
import { areSettingsValid, SettingFields } from './SettingFields';

interface Props {
  /** Slippage limit and speed. */
  settings: SwapSettings;
  /** Preset amounts for buying and selling. */
  quickSetting: QuickSwapSetting;
  /** Recommended slippage limit in percent; `undefined` while loading. */
  autoSlippage?: string;
  /**
   * Receives both objects, even if the user changed just one of them.
   */
  onConfirmPress: (settings: SwapSettings, quickSetting: QuickSwapSetting) => void;
  /**
   * Closes the sheet. It is called on saving as well as on cancelling, so it doesn't tell whether
   * anything was saved.
   */
  onDone: () => void;
}

/** Amounts and settings of quick trades. */
export default function QuickSwapSettingSheet({ onConfirmPress, onDone, autoSlippage, ...props }: Props) {
  const st = useStr();
  const style = useStyle(styles);
  // The props give only the initial value. If they change while the sheet is open, the user's
  // entries stay.
  const [settings, setSettings] = useState(props.settings);
  const [quickSetting, setQuickSetting] = useState(props.quickSetting);
  // Closes the sheet first, because the callback may start the trade again at once, and its
  // confirmation shouldn't meet a sheet that is still open.
  const confirm = () => {
    onDone();
    onConfirmPress(settings, quickSetting);
  };
  return (
    <SheetFrame
      title={st('onchain_quick_settings')}
      onClose={onDone}
      actions={[
        {
          text: st('word_save'),
          disabled: !areSettingsValid(settings) || !isQuickSettingValid(quickSetting),
          onPress: confirm,
        },
      ]}
    >
      <View style={style.presets}>
        <TradeInputV2
          label={st('onchain_quick_buy_amount')}
          value={quickSetting.buyAmount}
          precision={maxDecimals}
          onTextChanged={(buyAmount) => setQuickSetting({ ...quickSetting, buyAmount })}
          suffix={GAS_COIN}
          style={style.field}
        />
        <TradeInputV2
          label={st('onchain_quick_sell_share')}
          value={quickSetting.sellPercent}
          precision={2}
          maxValue={100}
          onTextChanged={(sellPercent) => setQuickSetting({ ...quickSetting, sellPercent })}
          suffix="%"
          style={style.field}
        />
      </View>
      <SettingFields settings={settings} autoSlippage={autoSlippage} onChange={setSettings} />
    </SheetFrame>
  );
}

const styles = createStyles(() => ({
  presets: { flexDirection: 'row', gap: 12, paddingTop: 8, paddingBottom: 20 },
  field: { flex: 1 },
}));
