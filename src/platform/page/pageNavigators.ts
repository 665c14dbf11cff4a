import {
  type BottomTabNavigationOptions,
  type BottomTabTypeBag,
  createBottomTabNavigator,
} from '@react-navigation/bottom-tabs';
import type { ParamListBase, TabNavigationState } from '@react-navigation/native';
import {
  createNativeStackNavigator,
  type NativeStackNavigationOptions,
  type NativeStackTypeBag,
} from '@react-navigation/native-stack';
import type { EdgeInsets } from 'react-native-safe-area-context';

// Native navigation. Options are limited to those that `pageNavigators.web` supports.

/** Pages have their own headers. */
interface WithoutHeader {
  headerShown: false;
}
type StackBag<Params extends ParamListBase> = Omit<NativeStackTypeBag<Params>, 'ScreenOptions'> & {
  ScreenOptions: WithoutHeader & Pick<NativeStackNavigationOptions, 'orientation'>;
};
type TabBag<Params extends ParamListBase> = Omit<BottomTabTypeBag<Params>, 'ScreenOptions'> & {
  ScreenOptions: WithoutHeader & Pick<BottomTabNavigationOptions, 'tabBarPosition'>;
};

/** Props of a tab bar. */
export interface PageBarProps {
  state: TabNavigationState<ParamListBase>;
  navigation: { navigate: (name: string, params?: object) => void };
  insets: EdgeInsets;
}

/** A stack of pages. */
export const createPageStack = <Params extends ParamListBase>() =>
  createNativeStackNavigator<Params, undefined, StackBag<Params>>();

/** Pages with a tab bar, which keep their state while hidden. */
export const createPageTabs = <Params extends ParamListBase>() =>
  createBottomTabNavigator<Params, undefined, TabBag<Params>>();
