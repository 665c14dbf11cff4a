import {
  createNavigatorFactory,
  type DefaultNavigatorOptions,
  type NavigationState,
  type ParamListBase,
  StackRouter,
  type StackNavigationState,
  type TabNavigationState,
  TabRouter,
  type TabRouterOptions,
  useNavigationBuilder,
  useTheme,
} from '@react-navigation/native';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { PageBarProps } from './pageNavigators';

// Browsers have no way between pages that could be imitated: a page is shown or not. The libraries' own views for browsers
// bring headers, search fields and badges that no page here has, an eighth of all that the first one would wait for.

type Options<State extends NavigationState, ScreenOptions extends object> = DefaultNavigatorOptions<
  ParamListBase,
  undefined,
  State,
  ScreenOptions,
  Record<never, never>,
  unknown
>;

/**
 * Keeps its size, so that lists stay as long as they are and where they are: without one, they draw all their rows. Nobody
 * sees or reaches what is in it.
 */
const hidden = { visibility: 'hidden' } as ViewStyle;

const Page = ({ isShown, children }: { isShown: boolean; children: ReactNode }) => {
  const { background: backgroundColor } = useTheme().colors;
  return (
    <View
      aria-hidden={!isShown}
      style={[StyleSheet.absoluteFill, styles.page, { backgroundColor }, !isShown && hidden]}
    >
      {children}
    </View>
  );
};

const PageStack = (options: Options<StackNavigationState<ParamListBase>, object>) => {
  const { state, descriptors, render } = useNavigationBuilder(StackRouter, options);
  return render(
    <View style={styles.place}>
      {state.routes.map(({ key }, place) => (
        <Page key={key} isShown={place === state.index}>
          {descriptors[key]?.render()}
        </Page>
      ))}
    </View>,
  );
};

interface TabsProps
  extends Options<TabNavigationState<ParamListBase>, { tabBarPosition?: 'top' }>, TabRouterOptions {
  tabBar: (props: PageBarProps) => ReactNode;
}

const PageTabs = ({ tabBar, ...options }: TabsProps) => {
  const { state, descriptors, navigation, render } = useNavigationBuilder(TabRouter, options);
  const insets = useSafeAreaInsets();
  const shown = state.routes[state.index]?.key ?? '';
  // A page comes with its first visit.
  const [visited, setVisited] = useState([shown]);
  if (!visited.includes(shown)) setVisited([...visited, shown]);
  const isBarAbove = descriptors[shown]?.options.tabBarPosition === 'top';
  return render(
    // Also where the bar stands below, it comes first: whoever goes by keyboard would have to pass all of a long page.
    <View style={[styles.place, !isBarAbove && styles.turned]}>
      {tabBar({ state, navigation, insets })}
      <View style={styles.pages}>
        {state.routes
          .filter(({ key }) => visited.includes(key))
          .map(({ key }) => (
            <Page key={key} isShown={key === shown}>
              {descriptors[key]?.render()}
            </Page>
          ))}
      </View>
    </View>,
  );
};

export const createPageStack = createNavigatorFactory(PageStack);
export const createPageTabs = createNavigatorFactory(PageTabs);

const styles = StyleSheet.create({
  place: { flex: 1 },
  turned: { flexDirection: 'column-reverse' },
  pages: { flex: 1, overflow: 'hidden' },
  page: { overflow: 'hidden' },
});
