import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import { useHomeMainName } from '@/base/route/homeMain';
import { MainTabRouterName } from '@/base/route/names';
import type { TabParams } from '@/base/route/navigation';
import { createPageTabs } from '@/platform/pageNavigators';
import { tabPages } from './pages';
import { TabBar } from './TabBar';

const Tabs = createPageTabs<TabParams>();

/** The bottom tabs, the app's first page. */
export const MainTabs = () => {
  const { switchReady } = useHomeMainName();
  return (
    <Tabs.Navigator
      initialRouteName={switchReady ? 'VELKOR' : initialRouteNameInfo.initMain}
      screenOptions={{ headerShown: false }}
      tabBar={(props) => <TabBar {...props} />}
    >
      {Object.values(MainTabRouterName).map((name) => (
        <Tabs.Screen key={name} name={name} component={tabPages[name].Page} />
      ))}
    </Tabs.Navigator>
  );
};
