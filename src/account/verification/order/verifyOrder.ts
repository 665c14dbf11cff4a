import { map, tap, throwIfEmpty } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { dataOf, figureOf } from '@/network/answer/fields';
import { showServiceUnavailableSheet } from '../../regions/showServiceUnavailableSheet';
import { askForProofOnce } from '../askForProof';
import { CreateOrderSession } from '../transactions/withdrawSessions';
import type { CreateOrderVerify } from './createOrderWithVerify';

const regionRefused = -109916;

/** Has the user confirm an order that the server holds, and gives the id that proves it. */
export const verifyOrder: CreateOrderVerify = (summary, withoutPasskey) =>
  askForProofOnce(
    CreateOrderSession,
    (session, { deviceInfo }) => session.start(summary, deviceInfo),
    withoutPasskey,
  ).pipe(
    map(({ txn_id }) => txn_id),
    throwIfEmpty(() => ({ message: $st('order_verify_cancelled') })),
    tap({
      error: (error: unknown) => {
        if (figureOf(dataOf(error).code) === regionRefused) showServiceUnavailableSheet();
      },
    }),
  );
