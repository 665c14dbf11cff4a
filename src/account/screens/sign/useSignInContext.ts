import { useNavigation } from '@react-navigation/native';
import { useRouteParams } from '@/base/route/routeHooks';
import { useLocale, useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { useDateFormatter } from '@/network/date/DateFormatter';

/** Context of the page on which a sign-in started, needed at its end. */
export const useSignInContext = () => {
  const { signSuccessCallback } = useRouteParams();
  return {
    // If the page was opened by its URL, all parameters are strings.
    signSuccessCallback:
      typeof signSuccessCallback === 'function' ? (signSuccessCallback as () => void) : undefined,
    navigation: useNavigation(),
    theme: useTheme(),
    st: useStr(),
    locale: useLocale(),
    dates: useDateFormatter(),
  };
};

export type SignInContext = ReturnType<typeof useSignInContext>;
