import { createContext, useContext } from 'react';
import type { CustomAsset } from './customAsset';
import { useCustomAssets } from './futuresAccount';

/** A page may show another account than the user's own, such as that of a trader who is being copied. */
export const CustomAssetContext = createContext<{ asset?: CustomAsset }>({});

export const useCustomAssetContext = () => useContext(CustomAssetContext);

/** The account that the page shows, or else the user's own. */
export const useCustomAssetsV2 = ({ active = true, ignoreContext = false } = {}): CustomAsset | undefined => {
  const { asset } = useCustomAssetContext();
  const shown = ignoreContext ? undefined : asset;
  const own = useCustomAssets(active && !shown);
  return shown ?? own;
};
