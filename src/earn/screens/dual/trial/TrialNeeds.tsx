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

/** Requirements for the trial money, marked as met or not met. Unknown ones have no mark. */
export const TrialNeeds = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary, green } = useTheme();
  const { isWhiteRegion, isUsedTrialFund } = useTrialAccess();
  const kyc = useKycData();
  /** Undefined if it is unclear whether the user's level is enough. */
  const checkLevel = () => {
    if (kyc?.kycLevel === KycLevel.lv2) return true;
    // Level 1 has no mark, as collecting the profit can require level 2. Exempt users may need no level.
    return kyc?.kycLevel === KycLevel.lv0 && !isExempt(kyc) ? false : undefined;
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
