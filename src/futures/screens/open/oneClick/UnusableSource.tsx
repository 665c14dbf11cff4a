import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { type InvestmentSource, ownBalance, pairForSource } from '@/futures/open/investmentSource';
import { openWithSource } from '@/futures/open/oneClick/openWithSource';
import { selectInvestmentSource } from '@/futures/open/useInvestmentSource';
import { useSourceText } from './SourceMenu';

interface Props {
  /** The selected bonus or prop-trading stage, if it doesn't accept this pair. Undefined if it can't be used for another reason. */
  excludedSource?: InvestmentSource;
  /** The selected source requires a verified identity. */
  needsIdentity: boolean;
}

/**
 * Replaces the form if the selected source can't pay for the position. Offers what makes it possible, or paying with the user's
 * own balance.
 */
export const UnusableSource = ({ excludedSource, needsIdentity }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const sourceText = useSourceText();
  const reason = () => {
    if (excludedSource) return st('one_click_excluded', { money: sourceText(excludedSource) });
    return st(needsIdentity ? 'one_click_stage_identity' : 'one_click_stage_over');
  };
  return (
    <View style={style.container}>
      <Text style={style.text}>{reason()}</Text>
      {excludedSource && (
        <VButton
          type={VButtonType.primary}
          text={st('one_click_excluded_pair')}
          onPress={() => void openWithSource(excludedSource, pairForSource(excludedSource))}
        />
      )}
      {needsIdentity && (
        <VButton
          type={VButtonType.primary}
          text={st('account_kyc_go_certify')}
          onPress={() => navigate('KYC_LEVEL_ONE_APPLY')}
        />
      )}
      <VButton text={st('one_click_excluded_own')} onPress={() => selectInvestmentSource(ownBalance)} />
    </View>
  );
};

const styles = createStyles((t) => ({
  container: { minHeight: 260, justifyContent: 'center', gap: 12 },
  text: { ...font.body, textAlign: 'center', color: t.secondary },
}));
