import { useNavigation } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { useLocale, useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { useEffectOnce } from '@/component/hooks/timing';
import { useAppSheet } from '@/component/sheet/appSheet';
import { toast } from '@/component/toast/toast';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { getKeysMd5 } from '../../deviceKeys/getKeysMd5';
import { usePasskeySupported } from '../../deviceKeys/usePasskeySupported';
import { usePublicKey } from '../../deviceKeys/usePublicKey';
import { AccountCode } from '../../errors/inputChecks';
import { parseErrorTips } from '../../errors/parseErrorTips';
import { AccountManager } from '../../manager/AccountManager';
import { SignInSession } from '../../verification/accountSessions/SignInSession';
import { VerifyCodeAction } from '../../verification/vocabulary/VerifyCodeAction';
import { renewKYCLevelGuide, showKYCLevelGuide } from '../guides/showKYCLevelGuide';
import { withCodePage } from '../verify/codePage';
import { type AccountEntry, areaCodeOf, codePlaceOf } from './accountEntry';
import { keepSignIn } from './keepSignIn';
import { openPasskeyPage } from './openPasskeyPage';
import { popToRoot } from './rootStack';
import type { SignParams } from './routes';
import { sessionLoans } from './sessionLoans';
import { tellSignInFailure } from './signInFailure';
import { SignInSignUpItemType } from './SignInSignUpItemType';

interface Attempt {
  entry: AccountEntry;
  password: string;
  /** Stay signed in on this phone. */
  isKept: boolean;
}

/** The account service has not taken the password, and waits for another one. */
interface Waiting {
  account: string;
  answer: (password: string) => void;
}

/** Signs a user in, one attempt at a time, and brings them back to where they were. */
export const useSignIn = (
  params: SignParams,
  /** Tells a refusal beside the field that it is about, and whether there is one. */
  tellAtField: (code: number, text: string) => boolean,
) => {
  const navigation = useNavigation();
  const st = useStr();
  const locale = useLocale();
  const theme = useTheme();
  const sheet = useAppSheet();
  const dates = useDateFormatter();
  const passkeySupport = usePasskeySupported();
  const publicKey = usePublicKey(true);
  const [isBusy, setBusy] = useState(false);
  const running = useRef<SignInSession>(undefined);
  const waiting = useRef<Waiting>(undefined);

  const end = () => {
    running.current = undefined;
    waiting.current = undefined;
    setBusy(false);
  };
  const fail = (failure: unknown) => {
    end();
    tellSignInFailure(failure, { sheet, st, theme, dates, tellAtField });
  };

  const succeed = (entry: AccountEntry) =>
    AccountManager.shared.requestAccountInfo().subscribe({
      next: (account) => {
        const isPhone = entry.accountCode === AccountCode.PHONE_NUMBER;
        const accountInfo = keepSignIn(
          account,
          isPhone ? SignInSignUpItemType.phone : SignInSignUpItemType.email,
          {
            phoneAreaCode: areaCodeOf(entry),
            countryInfo: entry.country,
          },
        );
        renewKYCLevelGuide();
        popToRoot();
        // A page that is opened by its address gets texts for functions.
        if (typeof params.signSuccessCallback === 'function') params.signSuccessCallback();
        showKYCLevelGuide({ str: st, theme, navigation, accountInfo, locale });
      },
      error: (error: unknown) => {
        end();
        toast(parseErrorTips(st, error));
      },
    });

  const start = ({ entry, password, isKept }: Attempt) => {
    const { account } = entry;
    const lent = withCodePage(
      {
        ...sessionLoans(),
        passkeySupport,
        biometricKeyMd5: getKeysMd5(publicKey) || undefined,
        requestPassword: (answer, refusal) => {
          if (refusal === undefined) {
            answer(password);
            return;
          }
          waiting.current = { account, answer };
          setBusy(false);
          tellSignInFailure(refusal, { sheet, st, theme, dates, tellAtField });
        },
        onSuccess: () => succeed(entry),
        onError: fail,
        onCancel: end,
      },
      { action: VerifyCodeAction.login, ...codePlaceOf(entry) },
    );
    running.current = new SignInSession({
      ...lent,
      requestVerifyData: (request) => {
        if (!openPasskeyPage(request, account)) lent.requestVerifyData?.(request);
      },
    });
    running.current.start(account, isKept);
  };

  useEffectOnce(() => () => running.current?.cancel());

  return {
    isBusy,
    signIn: (attempt: Attempt) => {
      if (isBusy) return;
      const { account, answer } = waiting.current ?? {};
      if (answer && account === attempt.entry.account) {
        waiting.current = undefined;
        setBusy(true);
        answer(attempt.password);
        return;
      }
      running.current?.cancel();
      setBusy(true);
      start(attempt);
    },
  };
};
