import Check from 'lucide-react-native/icons/check';
import X from 'lucide-react-native/icons/x';
import { Text, View } from 'react-native';
import { KycLevel } from '@/account/client/KycLevel';
import { isExempt } from '@/account/kyc/kycRules';
import { useKycData } from '@/account/kyc/kycSlice';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { useFetchShowActivity as useTrialAccess } from '@/earn/dual/trial/trialFund';

/**
 * Requirements for trial money, which the exchange lends users once, for a first dual investment. Each is marked as met or not
 * met, or has no mark if that is unknown.
 */
export const TrialNeeds = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary, green } = useTheme();
  const { isWhiteRegion, isUsedTrialFund } = useTrialAccess();
  const kyc = useKycData();
  /** Whether the user's identity is verified sufficiently. Undefined if that is unclear. */
  const checkLevel = () => {
    if (kyc?.kycLevel === KycLevel.lv2) return true;
    // Users whom the exchange exempts from verification may not need any level.
    if (kyc?.kycLevel === KycLevel.lv0 && !isExempt(kyc)) return false;
    // Level 1 may not be enough, as collecting the profit can require level 2.
    return undefined;
  };
  const isVerified = checkLevel();
  const requirements = [
    { text: st('dual_trial_needs_region'), isMet: isWhiteRegion },
    {
      text: st('dual_trial_needs_first'),
      isMet: isUsedTrialFund === undefined ? undefined : !isUsedTrialFund,
    },
    { text: st('dual_trial_needs_identity'), isMet: isVerified },
  ];
  return (
    <View style={style.requirements}>
      <Text role="heading" style={style.title}>
        {st('dual_trial_needs')}
      </Text>
      {requirements.map(({ text, isMet }) => (
        <View
          key={text}
          role="checkbox"
          aria-checked={isMet ?? 'mixed'}
          aria-disabled
          aria-label={text}
          style={style.need}
        >
          <View style={style.mark}>
            {isMet === true && <Check size={20} color={green} />}
            {isMet === false && <X size={20} color={secondary} />}
          </View>
          <Text style={style.text}>{text}</Text>
        </View>
      ))}
      {isVerified === false && (
        <VButton text={st('account_kyc_go_certify')} onPress={() => navigate('KycResultPage')} />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  requirements: { gap: 12 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  need: { flexDirection: 'row', gap: 12 },
  mark: { width: 20, height: 20 },
  text: { flex: 1, ...font.body, color: t.accent },
}));
