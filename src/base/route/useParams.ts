import { type RouteProp, useRoute } from '@react-navigation/native';
import type { MainRouterName } from './names';
import type { StackParams } from './navigation';

/**
 * Parameters of the page: `const { coin } = useParams('Deposit') ?? {}`. Any can be missing if the page was opened by its URL.
 */
export const useParams = <Name extends MainRouterName>(_page: Name) =>
  useRoute<RouteProp<StackParams, Name>>().params as Partial<StackParams[Name]> | undefined;
