import { useNavigation, usePreventRemove } from '@react-navigation/native';

const waysBack: ReadonlySet<string> = new Set(['GO_BACK', 'POP', 'POP_TO_TOP']);

/** Asks before the user goes back from a page: `true` keeps them there. Any other way out is taken as it is. */
export const useInterceptBack = (isBlocked: () => boolean) => {
  const navigation = useNavigation();
  usePreventRemove(true, ({ data: { action } }) => {
    if (!waysBack.has(action.type) || !isBlocked()) navigation.dispatch(action);
  });
};
