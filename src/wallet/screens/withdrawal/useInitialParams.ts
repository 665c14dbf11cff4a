import { useNavigation } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { useParams } from '@/base/route/useParams';

const removedParams = { address: undefined, targetAddress: undefined, memo: undefined };

/**
 * Returns the initial parameters of a page, and removes the address from the navigation state: browsers keep it in their history,
 * where the next user could open it.
 */
export const useInitialParams = <Name extends 'withdraw' | 'AddressAddPage'>(page: Name) => {
  const [initial] = useState(useParams(page));
  const navigation = useNavigation();
  useEffect(() => navigation.setParams(removedParams as object), [navigation]);
  return initial;
};
