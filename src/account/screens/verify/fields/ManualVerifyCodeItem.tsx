import { type ReactNode, useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useInterval } from '@/component/hooks/timing';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { State } from '@/network/store/RuntimeStateManager';
import { CodeInput, type CodeInputProps } from './CodeInput';
import { type CodeSendStore, isUnsent, useCodeSendState } from './codeSendState';

/** Seconds between two codes. */
const maxSeconds = 60;

/** Seconds until the given time, updated every second. */
const useSecondsUntil = (time: number): number => {
  const [now, setNow] = useState(Date.now);
  // `now` is only updated during a countdown, so it is too old when the next one starts. Without the limit, that one would begin
  // with more than 60 seconds.
  const seconds = Math.min(maxSeconds, Math.ceil((time - now) / 1000));
  useInterval(() => setNow(Date.now()), seconds > 0 ? 1000 : undefined);
  return Math.max(0, seconds);
};

interface SendButtonProps {
  codeSendStore: CodeSendStore;
  onSend: () => void;
  /** The caller sends the first code when the field is shown, so the button starts in its loading state. */
  sendsOnMount?: boolean;
}

const SendButton = ({ codeSendStore, onSend, sendsOnMount }: SendButtonProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const sendState = useCodeSendState(codeSendStore);
  const { state, nextAt, retrySend } = sendState;
  const isFirst = isUnsent(sendState);
  // `retrySend` is set if the server has rejected the request as too early: the code is then sent automatically.
  useEffect(() => {
    if (!retrySend) return undefined;
    const timer = setTimeout(retrySend, nextAt - Date.now());
    return () => clearTimeout(timer);
  }, [retrySend, nextAt]);
  const seconds = useSecondsUntil(nextAt);
  const isWaiting = seconds > 0;
  if (state === State.ING || (sendsOnMount && isFirst))
    return (
      <View role="status" aria-label={st('verify_code_sending')} style={style.button}>
        <LoadingRing size={20} color={theme.secondarySub} />
      </View>
    );
  const waitText = retrySend ? 'verify_code_new_in' : 'verify_code_resend_in';
  const resendText = isWaiting ? st(waitText, { seconds }) : st('verify_code_resend');
  return (
    <TouchableOpacity disabled={isWaiting} onPress={onSend} style={style.button}>
      <Text style={[style.text, isWaiting && style.resting]}>
        {isFirst ? st('account_verify_code_send') : resendText}
      </Text>
    </TouchableOpacity>
  );
};

interface Props extends CodeInputProps, SendButtonProps {
  children?: ReactNode;
}

/** Field for a code that the user receives as a message. Its button requests that message, or another one after a minute. */
export const ManualVerifyCodeItem = ({ codeSendStore, onSend, sendsOnMount, children, ...input }: Props) => {
  const { failure } = useCodeSendState(codeSendStore);
  return (
    <CodeInput
      {...input}
      error={input.error ?? failure}
      button={<SendButton codeSendStore={codeSendStore} onSend={onSend} sendsOnMount={sendsOnMount} />}
    >
      {children}
    </CodeInput>
  );
};

const styles = createStyles((t) => ({
  button: { minWidth: 64, height: 44, paddingHorizontal: 12, alignItems: 'center', justifyContent: 'center' },
  text: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'], color: t.accent },
  resting: { fontWeight: '400', color: t.secondary },
}));
