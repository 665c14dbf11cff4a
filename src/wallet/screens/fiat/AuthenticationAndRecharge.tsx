/*
 * Guides a new user through two steps, identity verification and the first deposit. A single
 * value, whether the user is verified, determines the check mark of the first step as well as the
 * text and the target of the button. The page stores no progress of its own and leaves the actual
 * work to the pages it opens.
 */
import CircleCheck from 'lucide-react-native/icons/circle-check';
import { Text, View } from 'react-native';
import { useHasKyc } from '@/account/kyc/kycSlice';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { forSignedIn } from './forSignedIn';

/**
 * A row with its number, or with a check mark once it is done. Both are 24 wide, so the title
 * doesn't move when one replaces the other.
 */
const Step = ({ stepNumber, title, isDone }: { stepNumber: number; title: string; isDone: boolean }) => {
  const style = useStyle(styles);
  const { green } = useTheme();
  return (
    <View style={style.step}>
      {isDone ? <CircleCheck size={24} color={green} /> : <Text style={style.stepNumber}>{stepNumber}</Text>}
      <Text style={style.title}>{title}</Text>
    </View>
  );
};

const AuthenticationAndRechargeView = () => {
  const st = useStr();
  // Comes from a hook, so the page switches to the deposit step when the value changes, without
  // being opened again.
  const isVerified = useHasKyc();
  return (
    <AccountFormPage
      title={st('first_deposit_title')}
      footer={
        <VButton
          type={VButtonType.primary}
          text={st(isVerified ? 'first_deposit_deposit' : 'first_deposit_verify')}
          // `KycResultPage` also starts the verification.
          onPress={() => navigate(isVerified ? 'Deposit' : 'KycResultPage')}
        />
      }
    >
      <Step stepNumber={1} title={st('first_deposit_verify')} isDone={isVerified} />
      <Step
        stepNumber={2}
        title={st('first_deposit_deposit')}
        // The page doesn't check for deposits: it is meant for users who haven't made one.
        isDone={false}
      />
    </AccountFormPage>
  );
};

/** Steps from a new account to the first deposit. */
export default forSignedIn('first_deposit_title', AuthenticationAndRechargeView);

/**
 * `flex: 1` gives the title the rest of the row, so a long translation wraps instead of running
 * over the edge.
 */
const styles = createStyles((t) => ({
  step: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 16,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  stepNumber: { width: 24, ...font.title, fontWeight: '600', textAlign: 'center', color: t.accent },
  title: { flex: 1, ...font.large, fontWeight: '600', color: t.accent },
}));
