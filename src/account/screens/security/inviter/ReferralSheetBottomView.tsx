/*
 * Hosts the two pages of the inviter sheet in a navigation stack of their own. The caller picks
 * the first page, and from then on the pages navigate between themselves and pass the code and any
 * rejection as route parameters.
 */
import { DefaultTheme, NavigationContainer, NavigationIndependentTree } from '@react-navigation/native';
import { useTheme } from '@/base/theme/styles';
import { createPageStack } from '@/platform/page/pageNavigators';
import { EditReferralSheet } from './EditReferralSheet';
import { ReconfirmReferralSheet } from './ReconfirmReferralSheet';
import type { ReferralsSheetParams, ReferralsSheetRouterName } from './ReferralsSheetRouterName';

/**
 * Created once, outside the component: a new stack on each render would remount the pages and lose
 * the typed code.
 */
const Stack = createPageStack<ReferralsSheetParams>();

/** Content of the sheet to view or add the user's inviter. It has its own navigation, independent of the app's router. */
export default function ReferralSheetBottomView({
  initialRouteName,
}: {
  /**
   * A first page gets no parameters, which `ReconfirmReferralSheet` takes as the sign of an
   * existing inviter.
   */
  initialRouteName: ReferralsSheetRouterName;
}) {
  const { card: background } = useTheme();
  const theme = { ...DefaultTheme, colors: { ...DefaultTheme.colors, background } };
  return (
    <NavigationIndependentTree>
      <NavigationContainer theme={theme} documentTitle={{ enabled: false }}>
        <Stack.Navigator initialRouteName={initialRouteName} screenOptions={{ headerShown: false }}>
          <Stack.Screen name="editReferrals" component={EditReferralSheet} />
          <Stack.Screen name="reconfirmReferrals" component={ReconfirmReferralSheet} />
        </Stack.Navigator>
      </NavigationContainer>
    </NavigationIndependentTree>
  );
}
