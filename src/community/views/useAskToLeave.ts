import { useNavigation, usePreventRemove } from '@react-navigation/native';
import { askToLeave } from './askToLeave';

/** Whoever leaves a page with a text that was not sent is asked first. */
export const useAskToLeave = (isUnsent: boolean) => {
  const navigation = useNavigation();
  usePreventRemove(isUnsent, ({ data }) => {
    askToLeave().subscribe((isLeft) => isLeft && navigation.dispatch(data.action));
  });
};
