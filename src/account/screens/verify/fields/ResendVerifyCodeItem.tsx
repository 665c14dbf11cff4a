import { type ReactNode, useRef } from 'react';
import type { TextInput } from 'react-native';
import { AccountService } from '@/account/client/AccountService';
import { SignUpLogParams } from '@/account/screens/sign/up/SignUpStatistics';
import { VerifyPageFrom } from '@/account/screens/verify/VerifyPageFrom';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { VerifyCodeType } from '@/account/verification/vocabulary/VerifyCodeType';
import { useLocale, useStr } from '@/base/texts/translate';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { showExplanation } from '@/component/alert/showExplanation';
import { useEffectOnce } from '@/component/hooks/timing';
import { appSheet } from '@/component/sheet/appSheet';
import { report } from '@/network/report/analytics';
import type { CodeInputProps } from './CodeInput';
import { type CodeSendStore, isUnsent } from './codeSendState';
import { ManualVerifyCodeItem } from './ManualVerifyCodeItem';
import { type DeliveryItem, RadioVerifyType, ReVerifySheetView } from './ReVerifySheetView';
import { type CodeListener, type CodeSendRequest, sendCode } from './sendCode';
import { sendFailureText } from './sendFailure';

interface Props extends CodeInputProps, CodeListener {
  action: VerifyCodeAction;
  /** Token of the current step, for users who aren't signed in yet. */
  tokenData?: { token?: string };
  kind: 'sms_code' | 'email_code';
  /**
   * The user's full email address or phone number, by which a sent code is found again after a reload. `account` isn't enough, as
   * masked addresses of several users can be the same.
   */
  owner: string;
  /** Where the code is sent, possibly masked. */
  account: string;
  pageFrom?: VerifyPageFrom;
  /** Ways to send another code to a phone, and the default. The first one is always a text message. */
  items: DeliveryItem[];
  defaultType: RadioVerifyType;
  /** Ends the verification. Called if its session has expired. */
  cancel: () => void;
  codeSendStore: CodeSendStore;
  children?: ReactNode;
}

/** Values of an analytics event, by `RadioVerifyType`. */
const eventValues = { SMS: 'replace_verifier', VOICE: 'voice_verification_code' };

/**
 * Field for a verification code, with a button to send another one. The first code is sent when the field is shown. On a phone, the
 * user can choose between a text message and a call for the next one. Most of the reports are only for the sign-up.
 */
export const ResendVerifyCodeItem = (props: Props) => {
  const {
    action,
    tokenData,
    kind,
    owner,
    account,
    pageFrom,
    items,
    defaultType,
    cancel,
    changeCodeId,
    changeType,
    ...input
  } = props;
  const { codeSendStore } = input;
  const st = useStr();
  const lang = useLocale();
  const isSignUp = pageFrom === VerifyPageFrom.signUp;
  const isEmail = kind === 'email_code';
  const codeField = useRef<TextInput>(null);
  /** Phones suggest a received code only for the focused field. */
  const focusField = () => codeField.current?.focus();
  const reportSignUp = (name: string, params?: Record<string, string>) => {
    if (isSignUp) report(name, params);
  };

  const sending: CodeSendRequest = {
    codeSendStore,
    // Identifies the code after a reload, so that it isn't sent again.
    purpose: `${action} ${owner} ${account}`,
    action,
    // `is_resend` is true even for the first code. The reason isn't known, so don't change it without testing it with the server.
    request: (types) =>
      AccountService.sendVerifyCode({ usage: action, lang, types, is_resend: true }, tokenData?.token),
    textOf: (failure) => sendFailureText(failure, cancel),
    // Also records how many codes were sent, for the analytics of the sign-up.
    changeCodeId: (codeId, field) => {
      const { sms, voice, email } = codeSendStore.value.counts;
      if (isSignUp) SignUpLogParams.sign_up_quit.get_code = String(isEmail ? email : sms + voice);
      changeCodeId(codeId, field);
    },
    changeType,
  };
  const send = (type: VerifyCodeType) => sendCode(sending, [type]);

  useEffectOnce(() => {
    // The store outlives this field, so a code may already have been sent.
    if (isUnsent(codeSendStore.value)) send(isEmail ? VerifyCodeType.email : VerifyCodeType.sms);
  });

  const sendAs = (type: RadioVerifyType) => {
    reportSignUp('app_change_phone_verify_confirm_click', { value: eventValues[type] });
    if (isSignUp) SignUpLogParams.sign_up_quit.change_verify = '1';
    send(type === RadioVerifyType.VOICE ? VerifyCodeType.voice : VerifyCodeType.sms);
    appSheet.dismissAll();
  };

  const resend = () => {
    keyboardDismiss();
    const { sms, voice } = codeSendStore.value.counts;
    if (isEmail) {
      reportSignUp('app_email_verify_resend_click');
      send(VerifyCodeType.email);
      focusField();
    } else if (sms >= 3 && voice >= 2)
      // After 3 messages and 2 calls, another code wouldn't help.
      showExplanation({ title: st('waring'), content: st('verify_failed_help_tip') });
    else {
      reportSignUp('app_change_phone_verify_PV');
      appSheet.push({
        dismissCallBack: focusField,
        content: (
          <ReVerifySheetView
            title={isSignUp ? st('signUp_verify_resend_code') : st('kyc_change_verify_type')}
            items={items}
            defaultType={defaultType}
            confirmTitle={isSignUp ? st('account_verify_code_send') : undefined}
            onClose={() => {
              reportSignUp('app_change_phone_verify_cancel_click');
              appSheet.dismissAll();
            }}
            onConfirm={sendAs}
          />
        ),
      });
    }
  };

  return <ManualVerifyCodeItem {...input} ref={codeField} onSend={resend} sendsOnMount />;
};
