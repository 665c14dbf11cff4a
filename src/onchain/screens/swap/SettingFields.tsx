import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { isSlippageAllowed, type SwapSettings } from '@/onchain/swap/settings';
import { FeeChoice } from '@/onchain/views/operations/FeeChoice';
import { SlippageChoice } from './SlippageChoice';

/** Typical gas limit of a swap, to estimate fees before there is a quote. */
const typicalGasLimit = '180000';

interface Props {
  settings: SwapSettings;
  /** Gas limit of the quote, if there is one. */
  gasLimit?: string;
  /** Recommended slippage limit, in percent. */
  autoSlippage?: string;
  onChange: (settings: SwapSettings) => void;
}

/** An undefined slippage selects the recommended limit. */
export const areSettingsValid = ({ newSlippage }: SwapSettings): boolean =>
  newSlippage === undefined || isSlippageAllowed(newSlippage);

/** Slippage limit and speed of a swap. */
export const SettingFields = ({ settings, gasLimit, autoSlippage, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const feeTitle = st(gasLimit ? 'onchain_network_fee' : 'onchain_swap_usual_fee');
  return (
    <View style={style.fields}>
      <SlippageChoice
        slippage={settings.newSlippage}
        recommended={autoSlippage}
        onChange={(newSlippage) => onChange({ ...settings, newSlippage })}
      />
      <View>
        <View style={style.titleLine}>
          <DottedUnderlineText value={feeTitle} tip={st('onchain_swap_fee_tip')} textStyle={style.title} />
        </View>
        <FeeChoice
          gasLimit={gasLimit ?? typicalGasLimit}
          chosen={settings.gasType}
          onChoose={({ type }) => onChange({ ...settings, gasType: type })}
        />
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  fields: { gap: 24 },
  titleLine: { minHeight: 40, justifyContent: 'center' },
  title: { ...font.body, fontWeight: '600', color: t.accent },
}));
