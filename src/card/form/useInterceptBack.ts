import { useNavigation, usePreventRemove } from '@react-navigation/native';

const backActions: ReadonlySet<string> = new Set(['GO_BACK', 'POP', 'POP_TO_TOP']);

/** Calls `isBlocked` before the user goes back; `true` prevents it. Other ways to leave the page are not affected. */
export const useInterceptBack = (isBlocked: () => boolean) => {
  const navigation = useNavigation();
  usePreventRemove(true, ({ data: { action } }) => {
    if (!backActions.has(action.type) || !isBlocked()) navigation.dispatch(action);
  });
};
