import { StackActions } from '@react-navigation/native';
import { navigationContainerRef } from '@/base/route/navigation';

/** Back to the product, past the pages on which its parts were chosen. */
export const leavePortfolio = (productId: string) =>
  navigationContainerRef.dispatch(StackActions.popTo('FSArbitrageV2Deposit', { productId }));
