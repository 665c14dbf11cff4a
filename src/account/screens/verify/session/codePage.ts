import type { TwoStepVerifyParams } from '@/account/screens/verify/routes';
import { changePages, type OpenPage } from '@/account/verification/pages/changePages';
import type { SessionParams } from '@/account/verification/SessionParams';
import type { StepRequest } from '@/account/verification/StepRequest';
import { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import { goBack, navigate, navigationContainerRef } from '@/base/route/navigation';

type Flow = Omit<TwoStepVerifyParams, 'requestParams' | 'isKeptOpen'>;

const isCodePage = ({ name }: OpenPage) => name === 'TwoStepVerify';
export const isPasskeyPage = ({ name }: Pick<OpenPage, 'name'>) =>
  name === 'PasskeyBindingGuide' || name === 'PasskeyAuthPage';

export const closeCodePage = () => changePages((route) => (isCodePage(route) ? undefined : route));

/** The user has given up: they are back on the form. */
const closeStepPages = () =>
  changePages((route) => (isCodePage(route) || isPasskeyPage(route) ? undefined : route));

/** A passkey page that has waited for the outcome tells that its step is over. */
const endStepPages = () =>
  changePages((route) => {
    if (isCodePage(route)) return undefined;
    return isPasskeyPage(route) && route.params ? { ...route, params: undefined } : route;
  });

/** Ends a session from one of its pages, which closes unless it has gone with the session. */
export const leaveSession = (cancel: () => void) => {
  const shown = navigationContainerRef.getCurrentRoute()?.key;
  cancel();
  if (navigationContainerRef.getCurrentRoute()?.key === shown) goBack();
};

const openPage = (requestParams: StepRequest, flow: Flow) => {
  const { verifyTypes } = requestParams;
  const passkeyPage = { requestParams, account: flow.email ?? flow.phone };
  if (verifyTypes.includes(VerifyType.bind_passkey)) navigate('PasskeyBindingGuide', passkeyPage);
  else if (verifyTypes.includes(VerifyType.verify_passkey)) navigate('PasskeyAuthPage', passkeyPage);
  else navigate('TwoStepVerify', { ...flow, requestParams, isKeptOpen: true });
};

/** `callback`, once the session's pages have made room for what it shows. */
const after =
  <Arguments extends unknown[]>(makeRoom: () => void, callback?: (...given: Arguments) => void) =>
  (...given: Arguments) => {
    makeRoom();
    callback?.(...given);
  };

/**
 * Lends a session the pages on which codes are entered and passkeys asked for:
 * `new SignInSession(withCodePage(params, { action, email }))`. The page for codes stays while the session goes on, tells
 * there why a code was refused, and is gone before any callback is called.
 */
export const withCodePage = <Result>(params: SessionParams<Result>, flow: Flow): SessionParams<Result> => ({
  ...params,
  requestVerifyData: (requestParams) => openPage(requestParams, flow),
  requestPassword: params.requestPassword && after(closeCodePage, params.requestPassword),
  onSuccess: after(closeCodePage, params.onSuccess),
  onError: after(endStepPages, params.onError),
  onCancel: after(closeStepPages, params.onCancel),
});
