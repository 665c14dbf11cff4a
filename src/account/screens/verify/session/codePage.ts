import type { TwoStepVerifyParams } from '@/account/screens/verify/routes';
import { changePages, type OpenPage } from '@/account/verification/pages/changePages';
import type { SessionParams } from '@/account/verification/SessionParams';
import type { StepRequest } from '@/account/verification/StepRequest';
import { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import { goBack, navigate, navigationContainerRef } from '@/base/route/navigation';

type CodePageParams = Omit<TwoStepVerifyParams, 'requestParams' | 'isKeptOpen'>;

const isCodePage = ({ name }: OpenPage) => name === 'TwoStepVerify';
export const isPasskeyPage = ({ name }: Pick<OpenPage, 'name'>) =>
  name === 'PasskeyBindingGuide' || name === 'PasskeyAuthPage';

/** Closes the code page: `changePages` removes each page for which the function returns undefined. */
export const closeCodePage = () => changePages((route) => (isCodePage(route) ? undefined : route));

const closeCodeAndPasskeyPages = () =>
  changePages((route) => (isCodePage(route) || isPasskeyPage(route) ? undefined : route));

/** Without its parameters, a passkey page says that its step has expired. */
const closeCodePageAndExpirePasskeyPage = () =>
  changePages((route) => {
    if (isCodePage(route)) return undefined;
    return isPasskeyPage(route) && route.params ? { ...route, params: undefined } : route;
  });

/** Cancels a session from one of its pages, and closes that page unless the session already has. */
export const cancelFromPage = (cancel: () => void) => {
  const currentKey = navigationContainerRef.getCurrentRoute()?.key;
  cancel();
  if (navigationContainerRef.getCurrentRoute()?.key === currentKey) goBack();
};

const openPage = (requestParams: StepRequest, flow: CodePageParams) => {
  const { verifyTypes } = requestParams;
  const { email, phone, verifyAnotherWay } = flow;
  const passkeyPage = { requestParams, account: email ?? phone, verifyAnotherWay };
  if (verifyTypes.includes(VerifyType.bind_passkey)) navigate('PasskeyBindingGuide', passkeyPage);
  else if (verifyTypes.includes(VerifyType.verify_passkey)) navigate('PasskeyAuthPage', passkeyPage);
  else navigate('TwoStepVerify', { ...flow, requestParams, isKeptOpen: true });
};

/** Wraps a callback so that the session's pages are closed first. */
const closeThen =
  <Arguments extends unknown[]>(closePages: () => void, callback?: (...args: Arguments) => void) =>
  (...args: Arguments) => {
    closePages();
    callback?.(...args);
  };

/**
 * Adds the pages for verification codes and passkeys to a session: `new SignInSession(withCodePage(params, { action, email }))`.
 * The code page stays open during the session, shows why a code was rejected, and is closed before any callback.
 *
 * Passkey pages only belong to sign-ins. They stay open for `onSuccess`, which closes all pages of the sign-in together, and for
 * `onError`, which can replace them by the sign-in form. Only a cancellation closes them here.
 */
export const withCodePage = <Result>(
  params: SessionParams<Result>,
  flow: CodePageParams,
): SessionParams<Result> => ({
  ...params,
  requestVerifyData: (requestParams) => openPage(requestParams, flow),
  requestPassword: params.requestPassword && closeThen(closeCodePage, params.requestPassword),
  onSuccess: closeThen(closeCodePage, params.onSuccess),
  onError: closeThen(closeCodePageAndExpirePasskeyPage, params.onError),
  onCancel: closeThen(closeCodeAndPasskeyPages, params.onCancel),
});
