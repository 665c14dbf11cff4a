import { type RouteProp, useRoute } from '@react-navigation/native';
import type { MainRouterName } from './names';
import type { StackParams } from './navigation';

/**
 * What the page was opened with: `const { coin } = useParams('Deposit') ?? {}`. A page can also be opened by its
 * address, which may leave anything out.
 */
export const useParams = <Name extends MainRouterName>(_page: Name) =>
  useRoute<RouteProp<StackParams, Name>>().params as Partial<StackParams[Name]> | undefined;
