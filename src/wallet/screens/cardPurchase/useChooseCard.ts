import { lastValueFrom } from 'rxjs';
import { DataReportTool } from '@/base/report/DataReportTool';
import { navigate } from '@/base/route/navigation';
import type { RouteParams } from '@/base/route/params';
import { useStr } from '@/base/texts/translate';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { type CardLimits, cardOrderCheck } from '@/wallet/cardPurchase/cardService';
import { refusalToast } from './cardRefusals';
import { useAmountLimitNotice, useForbidBuyForKycNotice } from './notices';
import { useBuyPrerequisitesCheck } from './prerequisites';

const limitErrorCodes = new Set(['511002', '511005', '511006']);

/** Opens the choice of a card after checking the requirements and the amount, or explains what is missing. */
export const useChooseCard = (checkPhone: boolean, limits?: CardLimits) => {
  const st = useStr();
  const check = useBuyPrerequisitesCheck(checkPhone);
  const forbid = useForbidBuyForKycNotice();
  const showLimits = useAmountLimitNotice();

  const refuse = (error: unknown) => {
    const code = errorCodeOf(error);
    if (code === '511001') forbid(st('quick_buy_crypto_forbid_buy_by_kyc'));
    else if (code === '511012') forbid(st('FIAT_CARD_ORDER_COUNT_LIMIT'));
    else if (limitErrorCodes.has(code) && limits) {
      DataReportTool.report('excess_popup_show');
      showLimits(limits);
    } else refusalToast(error);
  };
  const openCards = async (chosen: RouteParams['QuickBuyCryptoChooseCard']) => {
    ProgressHud.show();
    try {
      if (!(await check(false, () => void openCards(chosen)))) return;
      const { amount, currency, targetCurrency } = chosen;
      const { success } = await lastValueFrom(cardOrderCheck(amount, currency, targetCurrency));
      if (success) navigate('QuickBuyCryptoChooseCard', chosen);
      else toast(st('dual_v2_auto_order_cancel_error_tips_3'));
    } catch (error) {
      refuse(error);
    } finally {
      ProgressHud.dismiss();
    }
  };
  return openCards;
};
