import { lastValueFrom } from 'rxjs';
import { DataReportTool } from '@/base/report/DataReportTool';
import { navigate } from '@/base/route/navigation';
import type { RouteParams } from '@/base/route/params';
import { useStr } from '@/base/texts/translate';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { type CardLimits, cardOrderCheck } from '@/wallet/cardPurchase/cardService';
import { useAmountLimitNotice, useForbidBuyForKycNotice } from './notices';
import { useBuyPrerequisitesCheck } from './prerequisites';
import { showCardError } from './showCardError';

/** Errors that are explained by showing the limits. */
const limitErrorCodes = new Set(['511002', '511005', '511006']);

/**
 * Opens the choice of a card after checking the requirements and the amount, or explains what is missing. `checkPhone`: a phone
 * number is required.
 */
export const useChooseCard = (checkPhone: boolean, limits?: CardLimits) => {
  const st = useStr();
  const check = useBuyPrerequisitesCheck(checkPhone);
  const showForbidden = useForbidBuyForKycNotice();
  const showLimits = useAmountLimitNotice();

  const showRejection = (error: unknown) => {
    const code = errorCodeOf(error);
    if (code === '511001') showForbidden(st('quick_buy_crypto_forbid_buy_by_kyc'));
    else if (code === '511012') showForbidden(st('FIAT_CARD_ORDER_COUNT_LIMIT'));
    else if (limitErrorCodes.has(code) && limits) {
      DataReportTool.report('excess_popup_show');
      showLimits(limits);
    } else showCardError(error);
  };
  const openCards = async (purchase: RouteParams['QuickBuyCryptoChooseCard']) => {
    ProgressHud.show();
    try {
      // If a requirement is missing, `check` opens a sheet, whose button starts again here. `false` means a new purchase.
      const meetsRequirements = await check(false, () => void openCards(purchase));
      if (!meetsRequirements) return;
      const { amount, currency, targetCurrency } = purchase;
      const { success } = await lastValueFrom(cardOrderCheck(amount, currency, targetCurrency));
      if (success) navigate('QuickBuyCryptoChooseCard', purchase);
      // The text is general: "This didn't work. Please try again later."
      else toast(st('dual_v2_auto_order_cancel_error_tips_3'));
    } catch (error) {
      showRejection(error);
    } finally {
      ProgressHud.dismiss();
    }
  };
  return openCards;
};
