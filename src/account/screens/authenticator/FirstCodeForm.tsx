import { useState } from 'react';
import { isVerifyCode } from '@/account/errors/inputChecks';
import { AuthenticatorCodeItem } from '@/account/screens/verify/fields/AuthenticatorCodeItem';
import { useStr } from '@/base/texts/translate';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { VButton, VButtonType } from '@/component/button/VButton';

interface Props {
  /** Why the last code was rejected. Pass a new `key` with each rejection, which also enables the button again. */
  rejection?: string;
  onCode: (code: string) => void;
}

/** Asks for the first code of a new authenticator. */
export const FirstCodeForm = ({ rejection, onCode }: Props) => {
  const st = useStr();
  const [code, setCode] = useState('');
  const [error, setError] = useState(rejection);
  const [isBusy, setBusy] = useState(false);
  const submit = () => {
    if (isBusy) return;
    keyboardDismiss();
    if (isVerifyCode(code)) {
      setBusy(true);
      onCode(code);
    } else setError(st('invalid_verification_code_toast'));
  };
  return (
    <>
      <AuthenticatorCodeItem
        value={code}
        error={error}
        onChange={(text) => {
          setCode(text);
          setError(undefined);
        }}
        onSubmit={submit}
      />
      <VButton type={VButtonType.primary} text={st('word_turn_on')} loading={isBusy} onPress={submit} />
    </>
  );
};
