import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { displayedStepOf, markClosed } from '@/account/screens/verify/step/displayedStep';
import type { StepRequest, StepTransaction } from '@/account/verification/StepRequest';
import { VerifyCodeType } from '@/account/verification/vocabulary/VerifyCodeType';
import { useIPLocale } from '@/base/ip/ipLocation';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useEffectOnce, useInterval } from '@/component/hooks/timing';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';
import { useAppCenterSheet } from '@/component/sheet/centerSheet';
import { toast } from '@/component/toast/toast';
import { State } from '@/network/store/RuntimeStateManager';
import {
  countdownOf,
  firstLinkState,
  isExpired,
  type LinkChannel,
  type LinkSendState,
  markLinkFailed,
  markLinkSending,
  markLinkSent,
  requestLink,
} from './linkSending';

/** Dialog that appears when the link has expired. `minute` is its lifetime: the same as in `isExpired`. */
export const SafeVerifyCenterView = ({ onConfirm }: { onConfirm: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.card}>
      <Text id={useDialogTitleId()} role="heading" style={style.title}>
        {st('withdraw_safe_verify_timeout_title')}
      </Text>
      <Text style={style.text}>{st('withdraw_safe_verify_timeout_desc', { minute: 5 })}</Text>
      <VButton type={VButtonType.primary} text={st('confirm_title')} onPress={onConfirm} />
    </View>
  );
};

/**
 * Checks every three seconds whether the user has opened a link, by submitting its id. If so, the verification continues with the
 * next step. If not, the server rejects the id, and this hook gets a new `request` for the same step, for the next check.
 */
const useLinkCheck = (links: LinkSendState, request: StepRequest) => {
  /** Each request can be answered only once. */
  const answeredRequest = useRef<StepRequest>(undefined);
  const checkCount = useRef(0);
  useInterval(() => {
    // The user may open any of the sent links, so check them in turn.
    const ids = Object.values(links.codeIds);
    const code_id = ids[checkCount.current % ids.length];
    if (!code_id || answeredRequest.current === request || isExpired(links, Date.now())) return;
    checkCount.current += 1;
    answeredRequest.current = request;
    request.verify({ code_id });
  }, 3000);
};

/** Shows a dialog when the last link expires. Returns the device's time, updated every second. */
const useExpiryDialog = (links: LinkSendState): number => {
  const sheet = useAppCenterSheet();
  const [time, setTime] = useState(Date.now);
  /** Sending time of the link for which the dialog was shown. */
  const reportedLinkTime = useRef<number>(undefined);
  useInterval(() => {
    const current = Date.now();
    setTime(current);
    if (!isExpired(links, current) || reportedLinkTime.current === links.sentAt) return;
    reportedLinkTime.current = links.sentAt;
    // `false`: a tap outside doesn't close the dialog.
    sheet.present(<SafeVerifyCenterView onConfirm={sheet.dismiss} />, false);
  }, 1000);
  return time;
};

/**
 * Sends a verification link by e-mail or text message, and completes the step once the user has opened it. `countdown`: seconds
 * until another link can be sent.
 */
export const useLinkStep = (
  request: StepRequest,
  transaction: StepTransaction,
  firstChannel: LinkChannel,
) => {
  const st = useStr();
  const lang = useLocale();
  const ipLocale = useIPLocale();
  const navigation = useNavigation();
  const [links, setLinks] = useState(() => firstLinkState(firstChannel));
  useLinkCheck(links, request);
  const time = useExpiryDialog(links);

  const send = (channel: LinkChannel = links.channel) => {
    if (links.state === State.ING) return;
    const newLinks = markLinkSending(links, channel);
    setLinks(newLinks);
    requestLink(newLinks, transaction, { lang, city: ipLocale?.city_name }).subscribe({
      next: (codeId) => {
        setLinks((latest) => markLinkSent(latest, codeId));
        const isEmail = channel === VerifyCodeType.email;
        toast(st(isEmail ? 'withdraw_safe_send_email_success' : 'withdraw_safe_send_phone_success'));
      },
      error: (failure: unknown) => {
        setLinks(markLinkFailed);
        toast(parseErrorTips(st, failure));
      },
    });
  };
  useEffectOnce(() => send());

  const handleLeave = useEffectEvent((actionType: string) => {
    // Browsers can open this page again with their forward button. It then only shows that the verification has ended.
    markClosed(displayedStepOf(request));
    // The next step replaces this page. Leaving it in any other way cancels the verification, including by the back button.
    if (actionType !== 'REPLACE') request.cancel();
  });
  useEffect(
    () => navigation.addListener('beforeRemove', ({ data }) => handleLeave(data.action.type)),
    [navigation],
  );
  return { links, isExpired: isExpired(links, time), countdown: countdownOf(links, time), send };
};

const styles = createStyles((t) => ({
  card: { padding: 24, gap: 12, borderRadius: corner.card, backgroundColor: t.card },
  title: { ...font.title, fontWeight: '600', textAlign: 'center', color: t.accent },
  text: { marginBottom: 12, ...font.body, textAlign: 'center', color: t.secondary },
}));
