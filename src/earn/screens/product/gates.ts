import { firstValueFrom } from 'rxjs';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { accountInfo } from '@/account/state/accountInfo';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { isVip } from '@/account/vip/levels';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { CreateOrderPrepare } from '@/bot/create/checks/identityGate';
import { AlertOb } from '@/component/alert/AlertOb';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showErrorToast } from '@/component/toast/toast';
import { isFsaVipProduct } from '@/earn/products/attributes';
import { earnKinds } from '@/earn/products/earnKinds';
import { earnProduct } from '@/earn/products/productQueries';
import { queries } from '@/network/query/queries';
import { report } from '@/network/report/analytics';
import type { ProductReference } from './ProductPageConfig';

/** Calls `proceed` if the user may trade. For other users, shows what is missing, and opens the page for it. */
export const ifTradingAllowed = async (proceed: () => void) => {
  if (!accountInfo.read().userId) return GotoSignInOrSignUpPage();
  if (await firstValueFrom(CreateOrderPrepare())) proceed();
};

/** Whether the user has a VIP level. False if it can't be loaded: `explainVipOnly` then shows the level that is required. */
const hasVipLevel = async () => {
  ProgressHud.show();
  const membership = await AccountManager.shared.getMembership({ useDefaultDataOnError: false });
  ProgressHud.dismiss();
  return isVip({ membership });
};

const explainVipOnly = () =>
  AlertOb({
    title: $st('fsa_vip_only'),
    okText: $st('fsa_vip_only_more'),
  }).subscribe((isConfirmed) => isConfirmed && navigate('VipDetailPage'));

const reportOpened = ({ tag }: ProductReference, eventName: 'openInvest' | 'openRedeem') => {
  const event = earnKinds[tag].events?.[eventName];
  if (event) report(event);
};

/** Returns a handler that opens the form for investing if the user is eligible for the product. */
export const investWhenAllowed =
  (open: (subject: ProductReference) => void) => (subject: ProductReference) => {
    const proceed = async () => {
      const product = await queries.fetch(earnProduct(subject.tag, subject.productId));
      if (isFsaVipProduct(product) && !(await hasVipLevel())) explainVipOnly();
      else open(subject);
    };
    reportOpened(subject, 'openInvest');
    void ifTradingAllowed(() => void proceed().catch(showErrorToast));
  };

/** Returns a handler that opens the form for redeeming, also without the VIP level that investing may require. */
export const redeemWhenAllowed =
  (open: (subject: ProductReference) => void) => (subject: ProductReference) => {
    reportOpened(subject, 'openRedeem');
    void ifTradingAllowed(() => open(subject));
  };
