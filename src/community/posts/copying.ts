import { catchError, EMPTY, finalize, map, type Observable, of, switchMap, throwError } from 'rxjs';
import { navigate } from '@/base/route/navigation';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { loadTexts } from '@/base/texts/loadTexts';
import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showErrorToast, toast } from '@/component/toast/toast';
import { DCAutoApi } from '@/earn/dual/bot/autoRequests';
import { DCAutoOrderSubState, DCAutoStrategyState } from '@/earn/dual/bot/stateFields';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { emptyListReason } from '@/earn/dual/dualQueries';
import type { DualProduct } from '@/earn/dual/terms';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { StorageUtils } from '@/network/store/StorageUtils';
import type { DualOffer, PostAttachments } from './readAttachments';

// Lets readers copy what is attached to a post: the author's bot or dual investment.

const noticeKey = LocalStorageKey.KEY_USER_COPY_TRADE_CREATE;

/** Explains copying, until the user ticks "don't show again". Emits whether the user continues. */
const explainCopying = (): Observable<boolean> =>
  StorageUtils.getBoolean(noticeKey)
    ? of(true)
    : AlertOb({
        title: $st('expert_follow_order_create_title'),
        content: $st('expert_follow_order_create_content'),
        okText: $st('expert_follow_order_create_button_text'),
        onDontShowAgain: () => StorageUtils.setBoolean(noticeKey, true),
        dontShowAgainText: $st('expert_follow_order_button_save'),
      });

/** Loads what the user wants to copy, after the explanation. `name`: identifies the request in logs. */
const loadAfterNotice = <Found>(name: string, request: () => Observable<Found>) =>
  explainCopying().pipe(
    switchMap((isConfirmed) => {
      if (!isConfirmed) return EMPTY;
      ProgressHud.show();
      return requestWithRetry(request, { name, maxRetryCount: 3 }).pipe(finalize(ProgressHud.dismiss));
    }),
  );

/** Accepted difference of the strike price: 2%. */
const priceTolerance = 0.02;

/** Products similar to an investment, the most similar first. Shows a message during maintenance or if the pair is sold out. */
const findSimilarProducts = ({ strike, expireTime, side, ...pair }: DualOffer): Observable<DualProduct[]> => {
  const { base, quote, currency } = pair;
  const differenceOf = (product: DualProduct) => ({
    price: Math.abs(Number(product.strike) - Number(strike)),
    time: Math.abs(product.expire_time - expireTime),
  });
  return DCMV2.queryProductsV2({
    base,
    quote,
    currency,
    dual_type: side,
    min_strike: Number(strike) * (1 - priceTolerance),
    max_strike: Number(strike) * (1 + priceTolerance),
  }).pipe(
    map((products) =>
      products.toSorted((a, b) => {
        const differenceOfA = differenceOf(a);
        const differenceOfB = differenceOf(b);
        return differenceOfA.price - differenceOfB.price || differenceOfA.time - differenceOfB.time;
      }),
    ),
    catchError((error: unknown) => {
      const state = emptyListReason(error);
      if (!state) return throwError(() => error);
      toast(
        $st(state === 'maintenance' ? 'dcfm_follow_order_product_maintenance' : 'community_product_gone'),
      );
      return EMPTY;
    }),
  );
};

/** Opens the product that is most similar to a dual investment, if there still is one. */
export const copyDCFMOrderAction = (offer: DualOffer) =>
  loadAfterNotice('queryProductsV2', () => findSimilarProducts(offer)).subscribe({
    next: ([product]) => {
      if (!product) return toast($st('community_product_gone'));
      void Promise.all([import('@/earn/screens/dual/products/openers'), loadTexts('earn')]).then(
        ([{ openDualPurchase }]) => openDualPurchase(product, offer.investTag),
        showErrorToast,
      );
    },
    error: showErrorToast,
  });

// Final states: the investment was converted, or no suitable product was left.
const { changed, undeal_closed } = DCAutoOrderSubState;

/** Opens the page for copying a shared bot, which also shows the leader's profit share. */
export const copyDualAutoOrder = ({ id, type, shareId }: PostAttachments['dualBot']) =>
  loadAfterNotice(shareId, () => DCAutoApi.getShareOrder(shareId)).subscribe({
    next: (bot) => {
      const { strategy_state, sub_state } = bot;
      // The post shows the bot with this id. Never offer another one in its place.
      const isGone = bot.hm_order_id !== id || strategy_state === DCAutoStrategyState.closed;
      if (isGone || sub_state === changed || sub_state === undeal_closed)
        return toast($st('copy_kol_dual_order_closed_changed'));
      return navigate('CopyBotPage', { hmOrderId: id, hmOrderType: type });
    },
    error: showErrorToast,
  });
