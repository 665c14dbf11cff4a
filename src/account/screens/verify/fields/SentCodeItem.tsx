import type { ReactNode } from 'react';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { sendVerifyCode } from '@/account/verification/sendVerifyCode';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { VerifyCodeType } from '@/account/verification/vocabulary/VerifyCodeType';
import type { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import { $st, useLocale, useStr } from '@/base/texts/translate';
import { useEffectOnce } from '@/component/hooks/timing';
import type { CodeInputProps } from './CodeInput';
import { type CodeSendStore, isUnsent } from './codeSendState';
import { ManualVerifyCodeItem } from './ManualVerifyCodeItem';
import { type CodeListener, sendCode } from './sendCode';
import { useCodeFieldTitle } from './useCodeFieldTitle';

export interface SentCodeItemProps
  extends Omit<CodeInputProps, 'title' | 'label'>, Pick<CodeListener, 'changeCodeId'> {
  action: VerifyCodeAction;
  /** During a sign-in: the token of the current step. */
  tokenData?: { token?: string };
  /** The full account as entered. Unlike masked addresses, it is unique. */
  owner: string;
  /** Types that the step accepts. With `sms_email_code`, the user enters an SMS code, and can add an email code. */
  verifyTypes: VerifyType[];
  /** Masked addresses to which codes are sent. */
  phone: string;
  email: string;
}

interface Props extends SentCodeItemProps {
  type: 'sms_code' | 'email_code';
  store: CodeSendStore;
  children: ReactNode;
}

/** How the codes of a field are sent. */
const codesToSendOf = (type: Props['type'], acceptedTypes: VerifyType[]): VerifyCodeType[] => {
  if (type === 'email_code') return ['email'];
  return acceptedTypes.includes('sms_email_code') ? ['sms', 'email'] : ['sms'];
};

/** Field for a code that is sent by SMS or email. Sends the first one when it is shown. */
export const SentCodeItem = (props: Props) => {
  const { type, store, action, tokenData, owner, verifyTypes, phone, email, changeCodeId, ...input } = props;
  const st = useStr();
  const locale = useLocale();
  const isSms = type === 'sms_code';
  const address = isSms ? phone : email;
  const send = () =>
    sendCode(
      {
        codeSendStore: store,
        // Identifies the sent code, which stays usable if the server refuses to send a new one so soon.
        purpose: `${action} ${owner} ${address}`,
        action,
        request: (types) => sendVerifyCode(action, types, locale, tokenData),
        textOf: (failure) => parseErrorTips($st, failure),
        changeCodeId,
      },
      codesToSendOf(type, verifyTypes),
    );
  useEffectOnce(() => {
    if (isUnsent(store.value)) send();
  });
  return (
    <ManualVerifyCodeItem
      {...input}
      title={useCodeFieldTitle(store, address)}
      label={isSms ? st('verify_code_sms') : st('verify_code_email')}
      codeSendStore={store}
      onSend={send}
      sendsOnMount
    />
  );
};
