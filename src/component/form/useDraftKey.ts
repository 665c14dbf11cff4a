import { NavigationContext, NavigationRouteContext } from '@react-navigation/native';
import { useContext } from 'react';

/** Address that each page had when it was last visible, by the key of its route. */
const lastAddresses = new Map<string, string>();

/**
 * Returns a function that creates the key under which a text of this page is stored. After a reload, the same page has the same keys.
 * Create a new key after each render: the browser's address, which is part of it, changes later than the route.
 */
export const useDraftKey = () => {
  const route = useContext(NavigationRouteContext);
  const navigation = useContext(NavigationContext);
  return (name: string): string | undefined => {
    if (!route) return undefined;
    // Each tab exists only once, so its name is enough. Its key and address change after a sign-in.
    const isTab = navigation?.getState().type === 'tab';
    if (isTab) return `${route.name}/${name}`;
    // If another page covers this one, such as the sign-in page, the browser's address is that of the other page.
    const isCovered = navigation?.isFocused() === false;
    const ownAddress = isCovered ? lastAddresses.get(route.key) : undefined;
    // Phones have no addresses.
    const address = ownAddress ?? globalThis.location?.href ?? route.key;
    lastAddresses.set(route.key, address);
    return `${address}${route.name}/${name}`;
  };
};
