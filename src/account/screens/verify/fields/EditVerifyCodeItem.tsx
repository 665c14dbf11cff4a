import { AccountService } from '@/account/client/AccountService';
import { readFailure } from '@/account/errors/accountFailure';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { VerifyCodeType } from '@/account/verification/vocabulary/VerifyCodeType';
import { $st, useLocale } from '@/base/texts/translate';
import { useEffectOnce } from '@/component/hooks/timing';
import { stringEnum } from '@/network/stringEnum';
import type { CodeInputProps } from './CodeInput';
import { type CodeSendStore, isUnsent } from './codeSendState';
import { ManualVerifyCodeItem } from './ManualVerifyCodeItem';
import { type CodeListener, sendCode } from './sendCode';
import { sendFailureText } from './sendFailure';

/** When the first code is sent. */
export const VerifyCodeSendMode = stringEnum(
  /** When the user presses the button. */
  'manual',
  /** When the field is shown. */
  'auto_s',
  /** When the field is focused. */
  'auto_c',
);
export type VerifyCodeSendMode = keyof typeof VerifyCodeSendMode;

interface Props extends CodeInputProps, CodeListener {
  action: VerifyCodeAction;
  type: VerifyCodeType;
  /** Only for sign-ins: the token of the current step. */
  token?: string;
  /** Only for transactions: the one to verify. */
  txnId?: string;
  mode: VerifyCodeSendMode;
  /** Called after an alert that the session has expired. */
  cancel?: () => void;
  codeSendStore: CodeSendStore;
}

const transactionExpiredCode = 49999901;

/**
 * Field that sends codes by SMS or email itself, as `mode` says. Verifies transactions, such as withdrawals, and sign-ins that link
 * an external account to an existing one. `ManualVerifyCodeItem` is its view.
 */
export const EditVerifyCodeItem = (props: Props) => {
  const { action, type, token, txnId, mode, cancel, changeCodeId, changeType, ...input } = props;
  const { codeSendStore } = input;
  const lang = useLocale();
  const send = () =>
    sendCode(
      {
        codeSendStore,
        // `sendCode` remembers the code under this name. If the user returns before the server sends another one, it can still be
        // entered.
        purpose: action,
        action,
        // Also for a sign-in: like a transaction, it ends when the app is closed, and the next one needs a new code.
        isForTransaction: true,
        request: (types, isResend) =>
          AccountService.sendVerifyCode(
            { usage: action, lang, types, is_resend: isResend, ...(txnId && { txn_id: txnId }) },
            token,
          ),
        textOf: (failure) =>
          readFailure(failure).code === transactionExpiredCode
            ? $st('withdraw_txn_id_invalid_or_expired')
            : sendFailureText(failure, cancel),
        changeCodeId,
        changeType,
      },
      [type],
    );
  const sendIfUnsent = () => {
    if (isUnsent(codeSendStore.value)) send();
  };
  useEffectOnce(() => {
    if (mode === VerifyCodeSendMode.auto_s) sendIfUnsent();
  });
  return (
    <ManualVerifyCodeItem
      {...input}
      onSend={send}
      sendsOnMount={mode === VerifyCodeSendMode.auto_s}
      onFocus={() => {
        if (mode === VerifyCodeSendMode.auto_c) sendIfUnsent();
        input.onFocus?.();
      }}
    />
  );
};
