import { firstValueFrom, map } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { botUrl } from '@/bot/kinds/botPaths';
import { type FuturesMartingaleForm, getFuturesMartingaleRequest } from '@/bot/martingale/futuresRequest';
import { showPreview } from '@/bot/screens/create/martingale/preview';
import { ProgressHud, ProgressHUDMaskType } from '@/component/progress/ProgressHud';
import { type Data, toOptionalText, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { queryWithBody } from '@/network/request/requests';
import { reportPreviewError } from './checkTexts';

/** Requests a check of a bot before it is created. */
export const checkCreation = (request: Data) =>
  queryWithBody(botUrl('create', ExchangeOrderType.futures_martingale, 'check/'), request, {
    authType: AuthType.Access,
  }).pipe(map(toRecordOrEmpty));

/** Requests the planned orders and the liquidation price from the server, and shows them. */
export const previewOrders = async (form: FuturesMartingaleForm) => {
  const { symbol, trend } = form;
  try {
    const request = getFuturesMartingaleRequest(form);
    // `None`: the form stays usable.
    ProgressHud.show(ProgressHUDMaskType.None);
    const response = await firstValueFrom(checkCreation(request));
    showPreview({
      orders: toRecordList(response.preview_orders),
      liquidationPrice: toOptionalText(response.estimate_liquidation_price),
      symbol,
      trend,
    });
  } catch (error) {
    reportPreviewError(error);
  } finally {
    ProgressHud.dismiss();
  }
};
