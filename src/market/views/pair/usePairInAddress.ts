import { useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';

/** Writes the pair that a page was opened with into its address: a page that is loaded again has nothing else. */
export const usePairInAddress = (key: string | undefined, known: string | undefined) => {
  const navigation = useNavigation();
  useEffect(() => {
    if (key && key !== known) navigation.setParams({ pair: key });
  }, [navigation, key, known]);
};
