import { useNavigation } from '@react-navigation/native';
import { useRouteParams } from '@/base/route/routeHooks';
import { useLocale, useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { useDateFormatter } from '@/network/date/DateFormatter';

/** What the end of a sign-in needs of the page on which it began. */
export const useSignTools = () => {
  const { signSuccessCallback } = useRouteParams();
  return {
    // A page that is opened by its address gets texts for functions.
    signSuccessCallback:
      typeof signSuccessCallback === 'function' ? (signSuccessCallback as () => void) : undefined,
    navigation: useNavigation(),
    theme: useTheme(),
    st: useStr(),
    locale: useLocale(),
    dates: useDateFormatter(),
  };
};

export type SignTools = ReturnType<typeof useSignTools>;
