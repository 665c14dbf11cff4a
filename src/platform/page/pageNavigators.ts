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

// Pages as the phone's own apps show them. What is asked of them is no more than `pageNavigators.web` can do as well.

/** Every page has a header of its own. */
interface Bare {
  headerShown: false;
}
type StackBag<Params extends ParamListBase> = Omit<NativeStackTypeBag<Params>, 'ScreenOptions'> & {
  ScreenOptions: Bare & Pick<NativeStackNavigationOptions, 'orientation'>;
};
type TabBag<Params extends ParamListBase> = Omit<BottomTabTypeBag<Params>, 'ScreenOptions'> & {
  ScreenOptions: Bare & Pick<BottomTabNavigationOptions, 'tabBarPosition'>;
};

/** What a bar to choose pages by is drawn with. */
export interface PageBarProps {
  state: TabNavigationState<ParamListBase>;
  navigation: { navigate: (name: string, params?: object) => void };
  insets: EdgeInsets;
}

/** Pages that lie one on another. */
export const createPageStack = <Params extends ParamListBase>() =>
  createNativeStackNavigator<Params, undefined, StackBag<Params>>();

/** Pages side by side, which stay as they are left, and a bar to choose by. */
export const createPageTabs = <Params extends ParamListBase>() =>
  createBottomTabNavigator<Params, undefined, TabBag<Params>>();
