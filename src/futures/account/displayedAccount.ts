import { createContext, useContext } from 'react';
import type { CustomAsset } from './customAsset';
import { useCustomAssets } from './futuresAccount';

/** Overrides the user's own account on a page, for example with that of a copied trader. No page does so at the moment. */
export const CustomAssetContext = createContext<{ asset?: CustomAsset }>({});

export const useCustomAssetContext = () => useContext(CustomAssetContext);

/** Returns the account of the context, or else the user's own. */
export const useCustomAssetsV2 = ({ active = true, ignoreContext = false } = {}): CustomAsset | undefined => {
  const { asset } = useCustomAssetContext();
  const contextAccount = ignoreContext ? undefined : asset;
  const ownAccount = useCustomAssets(active && !contextAccount);
  return contextAccount ?? ownAccount;
};
