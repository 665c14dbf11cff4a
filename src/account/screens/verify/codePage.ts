import { CommonActions } from '@react-navigation/native';
import { navigate, navigationContainerRef } from '@/base/route/navigation';
import type { SessionParams } from '../../verification/SessionParams';
import type { TwoStepVerifyParams } from './routes';

type Flow = Omit<TwoStepVerifyParams, 'requestParams' | 'isKeptOpen'>;

/** Takes the page away, wherever it is. */
export const closeCodePage = () => {
  const state = navigationContainerRef.isReady() ? navigationContainerRef.getRootState() : undefined;
  if (!state) return;
  const routes = state.routes.filter(({ name }) => name !== 'TwoStepVerify');
  if (routes.length < state.routes.length)
    navigationContainerRef.dispatch(CommonActions.reset({ ...state, routes, index: routes.length - 1 }));
};

/** `callback`, once the page for codes has made room for what it shows. */
const afterClosing =
  <Arguments extends unknown[]>(callback?: (...given: Arguments) => void) =>
  (...given: Arguments) => {
    closeCodePage();
    callback?.(...given);
  };

/**
 * Lends a session the page on which codes are entered: `new SignInSession(withCodePage(params, { action, email }))`. The
 * page stays while the session goes on, tells there why a code was refused, and is gone before any callback is called.
 */
export const withCodePage = <Result>(params: SessionParams<Result>, flow: Flow): SessionParams<Result> => ({
  ...params,
  requestVerifyData: (requestParams) =>
    navigate('TwoStepVerify', { ...flow, requestParams, isKeptOpen: true }),
  requestPassword: params.requestPassword && afterClosing(params.requestPassword),
  onSuccess: afterClosing(params.onSuccess),
  onError: afterClosing(params.onError),
  onCancel: afterClosing(params.onCancel),
});
