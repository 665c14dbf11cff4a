/*
 * Holds the one navigation container ref of the app and the functions that move between pages
 * through it, so code outside views can navigate too. The types tie the params of a call to the
 * page it names.
 */
import { createNavigationContainerRef, type NavigatorScreenParams } from '@react-navigation/native';
import type { MainRouterName, MainTabRouterName } from './names';
import type { ParamsOf } from './params';

export type TabParams = Record<MainTabRouterName, undefined>;
export type StackParams = {
  [Name in MainRouterName]: Name extends 'main'
    ? NavigatorScreenParams<TabParams> | undefined
    : ParamsOf<Name>;
} & { notFound: undefined };

/**
 * A page whose params may be undefined, such as `main` or one that no area lists, can be opened
 * with the name alone. The others require their params.
 */
type Arguments<Params> = undefined extends Params ? [params?: Params] : [params: Params];

export const navigationContainerRef = createNavigationContainerRef<StackParams>();

/** Opens a page from anywhere: `navigate('webview', { url })`. Does nothing before the router stands. */
export const navigate = <Name extends MainRouterName>(
  name: Name,
  ...[params]: Arguments<StackParams[Name]>
) => {
  if (navigationContainerRef.isReady())
    (navigationContainerRef.navigate as (name: string, params: unknown) => void)(name, params);
};

export const goBack = () => {
  // With no page to return to, `main` opens instead. Before the ref is ready, this branch does
  // nothing either, because `navigate` checks again.
  if (navigationContainerRef.isReady() && navigationContainerRef.canGoBack()) navigationContainerRef.goBack();
  else navigate('main');
};
