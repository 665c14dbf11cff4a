import { useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';

/** Writes the pair of a page into its address, as a reload keeps nothing else. */
export const usePairInAddress = (key: string | undefined, keyInAddress: string | undefined) => {
  const navigation = useNavigation();
  useEffect(() => {
    if (key && key !== keyInAddress) navigation.setParams({ pair: key });
  }, [navigation, key, keyInAddress]);
};
