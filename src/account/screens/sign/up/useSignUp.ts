import { useRef, useState } from 'react';
import { isTimeOutError, readFailure, unknownAccount } from '@/account/errors/accountFailure';
import { AccountCode } from '@/account/errors/inputChecks';
import { parseChanceError } from '@/account/errors/parseChanceError';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { parseInviteError } from '@/account/errors/parseInviteError';
import { resetLocalReferralCode } from '@/account/referral/pendingReferralCode';
import {
  askNewPassword,
  closeNewPassword,
  type NewPassword,
} from '@/account/screens/password/newPasswordStep';
import { type AccountEntry, areaCodeOf, codePlaceOf } from '@/account/screens/sign/accountEntry';
import { enterAccount } from '@/account/screens/sign/enterAccount';
import type { SignParams } from '@/account/screens/sign/routes';
import { sessionLoans } from '@/account/screens/sign/sessionLoans';
import { SignInSignUpItemType } from '@/account/screens/sign/startEntry';
import { useSignTools } from '@/account/screens/sign/useSignTools';
import { withCodePage } from '@/account/screens/verify/session/codePage';
import { tellIfOver } from '@/account/screens/verify/session/tellIfOver';
import { VerifyPageFrom } from '@/account/screens/verify/VerifyPageFrom';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { GotoSignPage } from '@/account/state/signNavigation';
import type { AccountSession } from '@/account/verification/AccountSession';
import { SignInSession, SignUpSession } from '@/account/verification/accountSessions';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { useEffectOnce } from '@/component/hooks/timing';
import { toast } from '@/component/toast/toast';
import { report } from '@/network/report/analytics';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { DataReportTool } from '@/network/report/DataReportTool';
import { accountExists, tellSignUpFailure } from './signUpFailure';
import { SignUpLogParams, SignUpStatistics } from './SignUpStatistics';

/** What an attempt has come to, for what is done and reported at its end. */
interface Attempt {
  session: AccountSession;
  entry: AccountEntry;
  referralCode: string;
  /** The account has been accepted: the user enters a code or a password. */
  hasLeftForm: boolean;
}

const isPhone = ({ accountCode }: AccountEntry) => accountCode === AccountCode.PHONE_NUMBER;

/** Whether codes reach new users' phones, by country. */
const reportPhoneCode = (entry: AccountEntry, way: 'sms' | 'voice', isRight: boolean) =>
  DataReportTool.reportEvent('velkor_phone_verify_result', [DATA_REPORT_CHANNEL.enumFirebase], {
    action: 'signUp',
    value1: areaCodeOf(entry),
    value2: way,
    value3: isRight ? '1' : '0',
  });

/** The service has the account that it was just asked to open, or has forgotten that it was asked. */
const mayHaveOpened = (failure: unknown) =>
  isTimeOutError(failure) || accountExists.has(readFailure(failure).code);

const bindInviter = (code: string, tell: (error: unknown) => void) =>
  AccountManager.velkorInviteObservable(code).subscribe({ next: resetLocalReferralCode, error: tell });

/** Opens an account, one attempt at a time, and leaves the new user signed in. */
export const useSignUp = (params: SignParams, refuseAccount: (reason: string) => void) => {
  const tools = useSignTools();
  const { navigation, st } = tools;
  const [isBusy, setBusy] = useState(false);
  /** What went wrong on the way, and is not about the address. */
  const [problem, setProblem] = useState<string>();
  const running = useRef<Attempt>(undefined);
  /** Kept for the next attempt, where this one fails on the way. */
  const chosen = useRef<NewPassword>(undefined);
  /** The address for which the service was last given a password: its answer may have been lost. */
  const lastSent = useRef('');
  /** The user has tried, and has no account yet. */
  const isOpen = useRef(false);

  useEffectOnce(() => {
    SignUpLogParams.sign_up_quit = {};
    SignUpStatistics.signUpPage();
    return () => {
      running.current?.session.cancel();
      if (isOpen.current) report('sign_up_quit', { ...SignUpLogParams.sign_up_quit });
    };
  });

  const end = () => {
    running.current = undefined;
    closeNewPassword();
    setBusy(false);
  };

  const succeed = ({ entry, referralCode }: Attempt) => {
    isOpen.current = false;
    SignUpStatistics.signUpSuccess();
    const way = isPhone(entry) ? SignInSignUpItemType.phone : SignInSignUpItemType.email;
    enterAccount(way, tools, {
      isSignUp: true,
      phoneAreaCode: areaCodeOf(entry),
      countryInfo: entry.country,
      onSuccess: (account) => {
        DataReportTool.reportUserSignUp(account, referralCode);
        if (isPhone(entry)) reportPhoneCode(entry, 'sms', true);
        report('user_signup', {
          accountType: account.accounts?.[0]?.account_type ?? '',
          sign_up_device: 'app',
          sign_at_referral_code: referralCode,
        });
        if (referralCode) bindInviter(referralCode, (error) => toast(parseInviteError(st, error), 4000));
      },
    }).then(end, (error: unknown) => {
      end();
      setProblem(parseErrorTips(st, error));
    });
  };

  const fail = (failure: unknown, { entry, hasLeftForm }: Attempt) => {
    end();
    const { account, accountCode, country: countryInfo } = entry;
    const exception = tellSignUpFailure(failure, {
      ...tools,
      refuseAccount,
      tell: setProblem,
      goToSignIn: () => {
        const signIn = { ...params, account, accountCode, countryInfo };
        GotoSignPage({ navigation, isDirect: true, action: 'replace', params: signIn });
      },
    });
    const { code, message } = readFailure(failure);
    const [, way] = /type=(sms|voice)/.exec(message) ?? [];
    if (isPhone(entry) && (way === 'sms' || way === 'voice')) reportPhoneCode(entry, way, false);
    SignUpStatistics.signUpFailed(`${code}${message}`);
    if (!hasLeftForm)
      report('sign_up_next_step_click2', {
        value: isPhone(entry) ? 'phone' : 'email',
        click_result: 'reject',
        exception,
      });
  };

  /** After a lost answer the account may be there: then its new owner gets in with the password just given. */
  const failOrSignIn = (failure: unknown, attempt: Attempt) => {
    const { entry } = attempt;
    const { password, referralCode = '' } = chosen.current ?? {};
    if (!password || lastSent.current !== entry.account || !mayHaveOpened(failure)) {
      fail(failure, attempt);
      return;
    }
    attempt.referralCode = referralCode;
    const session = new SignInSession(
      withCodePage(
        {
          ...sessionLoans(),
          requestPassword: (answer, refusal) => {
            if (refusal === undefined) return answer(password);
            session.cancel();
            return fail(failure, attempt);
          },
          onSuccess: () => succeed(attempt),
          // Without an account, the attempt has failed as it first seemed.
          onError: (refusal) =>
            fail(readFailure(refusal).code === unknownAccount ? failure : refusal, attempt),
          onCancel: end,
        },
        { action: VerifyCodeAction.login, ...codePlaceOf(entry) },
      ),
    );
    attempt.session = session;
    session.start(entry.account, true);
  };

  const start = (entry: AccountEntry, isAnew = false) => {
    const { account, accountType } = entry;
    const lent = withCodePage(
      {
        ...sessionLoans(),
        requestPassword: (answer, refusal) => {
          attempt.hasLeftForm = true;
          SignUpStatistics.setPassword();
          askNewPassword({
            account,
            isSignUp: true,
            chosen: chosen.current,
            refusal: refusal === undefined ? undefined : parseChanceError(st, refusal),
            answer: (given) => {
              chosen.current = given;
              lastSent.current = account;
              attempt.referralCode = given.referralCode;
              SignUpStatistics.passwordConfirm();
              answer(given.password);
            },
            cancel: () => attempt.session.cancel(),
          });
        },
        onSuccess: () => succeed(attempt),
        onError: (failure) => {
          const isBeforePassword = lastSent.current !== account;
          if (!isAnew && isBeforePassword && tellIfOver(failure)) start(entry, true);
          else failOrSignIn(failure, attempt);
        },
        onCancel: end,
      },
      {
        action: VerifyCodeAction.register,
        pageFrom: VerifyPageFrom.signUp,
        ...codePlaceOf(entry),
      },
    );
    const session = new SignUpSession({
      ...lent,
      requestVerifyData: (request) => {
        attempt.hasLeftForm = true;
        if (!request.verify_failed) SignUpStatistics.verifyPage();
        lent.requestVerifyData?.(request);
      },
    });
    const attempt: Attempt = { session, entry, referralCode: '', hasLeftForm: false };
    running.current = attempt;
    session.start({ account, account_type: accountType });
  };

  const signUp = (entry: AccountEntry) => {
    if (isBusy) return;
    setBusy(true);
    setProblem(undefined);
    isOpen.current = true;
    SignUpStatistics.signUpConfirm();
    start(entry);
  };

  return { isBusy, problem, signUp };
};
