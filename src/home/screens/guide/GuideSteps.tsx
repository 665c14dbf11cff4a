import Check from 'lucide-react-native/icons/check';
import { Text, View } from 'react-native';
import { useHasKyc, useKycSupport } from '@/account/kyc/kycSlice';
import { useAccountInfo } from '@/account/state/accountHooks';
import { GotoSignUpPage } from '@/account/state/signNavigation';
import { navigate } from '@/base/route/navigation';
import { loadTexts } from '@/base/texts/loadTexts';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { toast } from '@/component/toast/toast';

const deposit = async () => {
  const [sheets] = await Promise.all([
    import('@/wallet/views/walletSheets'),
    loadTexts('wallet/views/walletSheets'),
  ]);
  sheets.showDepositSheet('home_guide');
};

const useSteps = () => {
  const str = useStr();
  const locale = useLocale();
  const accountInfo = useAccountInfo();
  /** The user's verification level is sufficient for deposits. For most users, that is level 1. */
  const isVerified = useHasKyc();
  const hasFirstLevel = useKycSupport();
  const verify = async () => {
    // This user needs level 2 for deposits. The page shows the reached level, and the next step.
    if (hasFirstLevel) {
      navigate('KycResultPage');
      return;
    }
    const [kycSteps] = await Promise.all([
      import('@/account/screens/guides/openFirstKycStep'),
      loadTexts('account/screens/guides/openFirstKycStep'),
    ]);
    // "home": level 1 can't be postponed, unlike after a sign-up ("signUp"). "home_guide" is for analytics. `navigation` is a
    // required property, but isn't used.
    kycSteps.showKYCLevelPage({ str, locale, accountInfo, navigation: undefined }, 'home', 'home_guide');
  };
  const showError = () => toast(str('view_failed'));
  return [
    {
      title: 'guide_sign_up',
      isDone: accountInfo.userId !== undefined,
      open: () => GotoSignUpPage({}),
    },
    { title: 'guide_identity', isDone: isVerified, open: () => void verify().catch(showError) },
    // Never done: the guide disappears with the first deposit.
    { title: 'deposit_sheet_title', isDone: false, open: () => void deposit().catch(showError) },
  ] as const;
};

/** The steps for newcomers: sign-up, verification, deposit. Only the next one can be tapped. */
export const GuideSteps = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const steps = useSteps();
  const next = steps.findIndex(({ isDone }) => !isDone);
  return (
    <View style={style.steps}>
      {steps.map(({ title, isDone, open }, index) => (
        <TouchableOpacity
          key={title}
          role="button"
          aria-label={isDone ? st('guide_done', { step: st(title) }) : st(title)}
          disabled={index !== next}
          onPress={open}
          style={style.step}
        >
          <View style={[style.mark, index === next && style.next]}>
            {isDone ? (
              <Check size={14} strokeWidth={2.5} color={accent} />
            ) : (
              <Text style={[style.number, index === next && style.nextNumber]}>{index + 1}</Text>
            )}
          </View>
          <Text style={[style.title, index === next && style.nextTitle]}>{st(title)}</Text>
        </TouchableOpacity>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  steps: { flexDirection: 'row', paddingHorizontal: 8, paddingBottom: 12 },
  step: { flex: 1, minHeight: 44, alignItems: 'center', gap: 4, padding: 4 },
  mark: {
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.raised,
  },
  next: { backgroundColor: t.accent },
  number: { ...font.label, fontWeight: '600', color: t.secondary },
  nextNumber: { color: t.bg },
  title: { ...font.label, textAlign: 'center', color: t.secondary },
  nextTitle: { fontWeight: '600', color: t.accent },
}));
