import { Text, View } from 'react-native';
import { ConfirmationLayout } from '@/account/screens/passkey/ConfirmationLayout';
import { UnlessStepClosed } from '@/account/screens/verify/step/UnlessStepClosed';
import { useMaskAccounts } from '@/account/screens/verify/step/useMaskAccounts';
import { VerificationExpired } from '@/account/screens/verify/VerificationExpired';
import type { StepRequest, StepTransaction } from '@/account/verification/StepRequest';
import { VerifyCodeType } from '@/account/verification/vocabulary/VerifyCodeType';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { LinkButton } from '@/component/form/LinkButton';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { State } from '@/network/store/RuntimeStateManager';
import { useLinkStep } from './useLinkStep';

/** `state` is that of sending the link. `isExpired`: the link has expired. */
const statusTextId = (state: State, isExpired: boolean) => {
  if (isExpired) return 'withdraw_safe_expired';
  if (state === State.DONE) return 'withdraw_safe_waiting';
  // If only the response was lost, the link may still arrive. But the app didn't receive its id, so it can't check whether the user
  // has opened it. Only a new link helps.
  return state === State.FAILED ? 'withdraw_safe_request_new' : 'withdraw_safe_sending';
};

/** Sends the link by email or phone. `useLinkStep` checks whether the user has opened it, and then continues the verification. */
const LinkStep = ({ request, transaction }: { request: StepRequest; transaction: StepTransaction }) => {
  const st = useStr();
  const style = useStyle(styles);
  const [phone, email] = useMaskAccounts(request.paramData.accounts);
  const { email: emailChannel, sms: phoneChannel } = VerifyCodeType;
  const firstChannel = phone && !email ? phoneChannel : emailChannel;
  const { links, isExpired, countdown, send } = useLinkStep(request, transaction, firstChannel);
  const { state, channel } = links;
  const isEmail = channel === emailChannel;
  const isWaiting = state !== State.FAILED && !isExpired;
  return (
    <ConfirmationLayout
      method="link"
      title={st('withdraw_safe_title')}
      text={st('withdraw_safe_text')}
      account={isEmail ? email : phone}
      buttons={
        <VButton
          text={
            countdown ? st('withdraw_safe_resend_in', { seconds: countdown }) : st('withdraw_safe_resend')
          }
          disabled={countdown > 0}
          // By the same channel as before.
          onPress={() => send()}
        />
      }
    >
      <View role="status" style={style.status}>
        {isWaiting && <LoadingRing size={16} />}
        <Text style={style.text}>{st(statusTextId(state, isExpired))}</Text>
      </View>
      {email !== '' && phone !== '' && state !== State.ING && (
        <LinkButton
          text={st(isEmail ? 'withdraw_safe_by_phone' : 'withdraw_safe_by_email')}
          onPress={() => send(isEmail ? phoneChannel : emailChannel)}
        />
      )}
    </ConfirmationLayout>
  );
};

/** Verifies a transaction by a link that the user opens outside the app. */
export default function HyperLinkPage() {
  const { requestParams } = useParams('HyperLinkPage') ?? {};
  // After a reload in a browser, the function is missing.
  if (typeof requestParams?.verify !== 'function' || !requestParams.transaction)
    return <VerificationExpired />;
  return (
    <UnlessStepClosed request={requestParams}>
      <LinkStep request={requestParams} transaction={requestParams.transaction} />
    </UnlessStepClosed>
  );
}

const styles = createStyles((t) => ({
  status: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flexShrink: 1, ...font.body, color: t.accent },
}));
