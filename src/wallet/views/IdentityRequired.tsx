/*
 * Tells the user which level of identity verification is missing and leads to the page where they
 * can apply for it. The level is derived from the account and the stored verification data, and
 * both the explanation and the button's destination use that one value. The component doesn't
 * check whether verification is needed at all, so the page that renders it has to decide that.
 */
import { Text, View } from 'react-native';
import { enableDWTradeNeedKYCLevel as requiredKycLevelOf } from '@/account/kyc/kycRules';
import { useKycData } from '@/account/kyc/kycSlice';
import { useAccountInfo } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { Drawing } from '@/component/drawing/Drawing';

/** Replaces a page for deposits, also from the on-chain wallet, until the user has verified their identity. */
export const IdentityRequired = () => {
  const st = useStr();
  const style = useStyle(styles);
  // Computed on each render from two hooks, so the text and the `shouldLevel` parameter can't
  // disagree when either source changes.
  const level = requiredKycLevelOf(useAccountInfo(), useKycData());
  return (
    <View style={style.content}>
      <View style={style.drawing}>
        <Drawing name="person" />
      </View>
      <Text role="heading" style={style.heading}>
        {st('deposit_identity_title')}
      </Text>
      <Text style={style.text}>{st('KYC_permission_failed', { level })}</Text>
      <PrimaryButton
        title={st('account_kyc_go_certify')}
        // The page for level 1 also leads to level 2, if `shouldLevel` requires it.
        onPress={() => navigate('KYC_LEVEL_ONE_APPLY', { shouldLevel: level })}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  content: { paddingHorizontal: 32, paddingTop: 44, gap: 8 },
  drawing: { alignItems: 'center' },
  heading: { ...font.title, fontWeight: '600', color: t.accent, textAlign: 'center' },
  text: { marginBottom: 16, ...font.body, color: t.secondary, textAlign: 'center' },
}));
