import { accountInfo } from '@/account/state/accountInfo';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { DataReportTool } from '@/base/report/DataReportTool';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { showErrorToast, toast } from '@/component/toast/toast';
import { hotProducts } from '@/earn/dual/dualQueries';
import { linkedProduct } from '@/earn/dual/products/productId';
import { DualInvestTag, type DualProduct } from '@/earn/dual/terms';
import type { TrialMoney } from '@/earn/dual/trial/trialRequests';
import { queries } from '@/network/query/queries';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';

/**
 * Opens the sheet for investing in a product. Guests get the sign-in page instead. `investTag`: how the investment is made,
 * which the order stores. `trialMoney`: invests that instead of the user's own money.
 */
export const openDualPurchase = (
  product: DualProduct,
  investTag: DualInvestTag = DualInvestTag.dualCoin,
  trialMoney?: TrialMoney,
) => {
  if (!accountInfo.read().userId) return GotoSignInOrSignUpPage();
  openLazySheet(() => import('./DCFMTrading'), { product, investTag, trialMoney });
};

/** Opens the product of a link, or reports that it no longer exists. Ignores malformed ids. */
export const openLinkedProduct = async (productId: string) => {
  const query = linkedProduct(productId);
  if (!query) return;
  try {
    const product = await queries.fetch(query);
    if (product) openDualPurchase(product);
    else toast($st('dual_product_no_found'));
  } catch (error) {
    showErrorToast(error);
  }
};

/** Opens the list of all products, with `pair` selected. */
export const openDualProducts = (pair?: { base: string; quote?: string }) => {
  if (!accountInfo.read().userId) return GotoSignInOrSignUpPage();
  DataReportTool.reportEvent('structure_start', [DATA_REPORT_CHANNEL.enumFirebase]);
  navigate('DualCoinFMProductList', pair);
};

/** Opens the explanation of dual investments, with the most popular product as the example. */
export const openDualIntro = async () => {
  if (!accountInfo.read().userId) return GotoSignInOrSignUpPage();
  try {
    const sections = await queries.fetch(hotProducts);
    const product = sections.flatMap(({ products = [] }) => products)[0];
    if (product) navigate('DualIntroPage', { product_id: product.product_id, product });
    else toast($st('dual_list_none'));
  } catch (error) {
    showErrorToast(error);
  }
};
