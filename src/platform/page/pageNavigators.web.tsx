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

// A minimal implementation without transitions. The libraries' own views for browsers include unused headers, search fields and
// badges, and would increase the first page's code by an eighth.

type Options<State extends NavigationState, ScreenOptions extends object> = DefaultNavigatorOptions<
  ParamListBase,
  undefined,
  State,
  ScreenOptions,
  Record<never, never>,
  unknown
>;

/** Hidden pages keep their size: without one, lists would render all rows and lose their scroll position. */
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
  const currentKey = state.routes[state.index]?.key ?? '';
  // Pages are mounted when they are first opened.
  const [visited, setVisited] = useState([currentKey]);
  if (!visited.includes(currentKey)) setVisited([...visited, currentKey]);
  const isBarAbove = descriptors[currentKey]?.options.tabBarPosition === 'top';
  return render(
    // The tab bar comes first in the document even if it is at the bottom, so that keyboard users reach it before a long page.
    <View style={[styles.place, !isBarAbove && styles.turned]}>
      {tabBar({ state, navigation, insets })}
      <View style={styles.pages}>
        {state.routes
          .filter(({ key }) => visited.includes(key))
          .map(({ key }) => (
            <Page key={key} isShown={key === currentKey}>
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
