/*
 * Sends the settings of the form to the server for checking and passes the answer on to the
 * preview. Failures in building, sending or showing all end in `reportPreviewError`, so callers
 * don't have to catch them.
 */
import { firstValueFrom } from 'rxjs';
import { checkCreation } from '@/bot/martingale/checkCreation';
import { type FuturesMartingaleForm, getFuturesMartingaleRequest } from '@/bot/martingale/futuresRequest';
import { showPreview } from '@/bot/screens/create/martingale/preview';
import { ProgressHud, ProgressHUDMaskType } from '@/component/progress/ProgressHud';
import { toOptionalText, toRecordList } from '@/network/answer/fields';
import { reportPreviewError } from './checkTexts';

/** Requests the planned orders and the liquidation price from the server, and shows them. */
export const previewOrders = async (form: FuturesMartingaleForm) => {
  const { symbol, trend } = form;
  try {
    // Stays inside `try` because invalid settings throw here. They are then reported before any
    // progress is shown.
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
    // Runs after success and failure alike, so the progress display can't outlast the request.
    ProgressHud.dismiss();
  }
};
