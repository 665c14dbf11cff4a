import { useNavigation } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { useParams } from '@/base/route/useParams';

const taken = { address: undefined, targetAddress: undefined, memo: undefined };

/**
 * What a page was opened with. Where coins shall go is taken out of the page's parameters at once: browsers keep these
 * for their way forward, which the next user may take.
 */
export const useTakenParams = <Name extends 'withdraw' | 'AddressAddPage'>(page: Name) => {
  const [first] = useState(useParams(page));
  const navigation = useNavigation();
  useEffect(() => navigation.setParams(taken as object), [navigation]);
  return first;
};
