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

/** Calls `pressPrimaryAction` if the user may trade. Others are told what is missing, and sent there. */
export const ifTradingAllowed = async (goOn: () => void) => {
  if (!accountInfo.read().userId) return GotoSignInOrSignUpPage();
  if (await firstValueFrom(CreateOrderPrepare())) goOn();
};

/** Whether the user has a VIP level. False if it can't be loaded. */
const hasVipLevel = async () => {
  ProgressHud.show();
  const membership = await AccountManager.shared.getMembership({ useDefaultDataOnError: false });
  ProgressHud.dismiss();
  return isVip({ membership });
};

const explainVipOnly = () =>
  AlertOb({
    title: $st('fsa_vip_only'),
    content: $st('fsa_vip_only_text'),
    okText: $st('fsa_vip_only_more'),
  }).subscribe((isYes) => isYes && navigate('VipDetailPage'));

const reportOpened = ({ tag }: ProductReference, way: 'openInvest' | 'openRedeem') => {
  const event = earnKinds[tag].events?.[way];
  if (event) report(event);
};

/** Opens the form for investing if the user is eligible for the product. */
export const investWhenAllowed =
  (open: (subject: ProductReference) => void) => (subject: ProductReference) => {
    const goOn = async () => {
      const product = await queries.fetch(earnProduct(subject.tag, subject.productId));
      if (isFsaVipProduct(product) && !(await hasVipLevel())) explainVipOnly();
      else open(subject);
    };
    reportOpened(subject, 'openInvest');
    void ifTradingAllowed(() => void goOn().catch(showErrorToast));
  };

export const redeemWhenAllowed =
  (open: (subject: ProductReference) => void) => (subject: ProductReference) => {
    reportOpened(subject, 'openRedeem');
    void ifTradingAllowed(() => open(subject));
  };
