import { Observable, tap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { appSheet } from '@/component/sheet/appSheet';
import { isRecord } from '@/network/values';
import { showServiceUnavailableSheet } from '../../regions/showServiceUnavailableSheet';
import { closeStepPage, openStepPage } from '../pages/stepPages';
import type { SessionParams } from '../SessionParams';
import { CreateOrderSession } from '../transactions/withdrawSessions';
import type { VerifyTransaction } from '../transactions/VerifyTransaction';
import type { OrderSummary } from './OrderSummary';
import { withoutPasskeyError } from './withoutPasskeyError';

const regionRefused = -109916;

/** Has the user confirm an order that the server holds, and gives the id that proves it. */
export const verifyOrder = (
  summary: OrderSummary,
  deviceInfo: unknown,
  lent: Omit<SessionParams<VerifyTransaction>, 'onSuccess' | 'onError' | 'onCancel'>,
): Observable<string> =>
  new Observable((subscriber) => {
    const { requestGtCaptcha } = lent;
    const session = new CreateOrderSession({
      ...lent,
      // The progress indicator would lie above the captcha and take its taps.
      requestGtCaptcha:
        requestGtCaptcha &&
        ((request) => {
          ProgressHud.dismiss();
          return requestGtCaptcha(request).pipe(tap(() => ProgressHud.show()));
        }),
      requestVerifyData: (requestParams) => {
        ProgressHud.dismiss();
        openStepPage({ requestParams });
      },
      requestPasskey: (requestParams) => {
        ProgressHud.dismiss();
        openStepPage({ requestParams, verifyAnotherWay: () => subscriber.error(withoutPasskeyError) });
      },
      onSuccess: ({ txn_id }) => {
        closeStepPage();
        subscriber.next(txn_id);
        subscriber.complete();
      },
      onError: (error) => {
        closeStepPage();
        if (isRecord(error) && error.code === regionRefused) showServiceUnavailableSheet(appSheet);
        subscriber.error(error);
      },
      onCancel: () => subscriber.error({ message: $st('order_verify_cancelled') }),
    });
    ProgressHud.show();
    session.start(summary, deviceInfo);
    return () => {
      ProgressHud.dismiss();
      session.cancel();
    };
  });
