import { catchError, EMPTY, finalize, map, type Observable, of, switchMap, throwError } from 'rxjs';
import { navigate } from '@/base/route/navigation';
import { loadTexts } from '@/base/texts/loadTexts';
import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showErrorToast, toast } from '@/component/toast/toast';
import { DCAutoApi } from '@/earn/dual/bot/autoRequests';
import { DCAutoOrderSubState, DCAutoStrategyState } from '@/earn/dual/bot/autoTerms';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { listStateOf } from '@/earn/dual/questions';
import type { DualProduct } from '@/earn/dual/terms';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import type { Attached, DualOffer } from './readAttachments';

// What a reader can copy from a post: its author's bot, or dual investment.

const noticed = LocalStorageKey.KEY_USER_COPY_TRADE_CREATE;

/** Says once what copying means, and again until that was ticked. */
const askFirst = (): Observable<boolean> =>
  StorageUtils.getBoolean(noticed)
    ? of(true)
    : AlertOb({
        title: $st('expert_follow_order_create_title'),
        content: $st('expert_follow_order_create_content'),
        okText: $st('expert_follow_order_create_button_text'),
        onEnough: () => StorageUtils.setBoolean(noticed, true),
        enoughText: $st('expert_follow_order_button_save'),
      });

/** Looks up what is to be copied, after its reader was told what copying means. */
const lookUp = <Found>(name: string, request: () => Observable<Found>) =>
  askFirst().pipe(
    switchMap((isMeant) => {
      if (!isMeant) return EMPTY;
      ProgressHud.show();
      return requestWithRetry(request, { name, maxRetryCount: 3 }).pipe(finalize(ProgressHud.dismiss));
    }),
  );

/** Prices that are so near are as good: 2%. */
const slack = 0.02;

/** The products like that of an investment, the most alike first. Maintenance and sold out pairs are told. */
const productsLike = ({ strike, expireTime, side, ...pair }: DualOffer): Observable<DualProduct[]> => {
  const { base, quote, currency } = pair;
  const distances = (product: DualProduct) => [
    Math.abs(Number(product.strike) - Number(strike)),
    Math.abs(product.expire_time - expireTime),
  ];
  return DCMV2.queryProductsV2({
    base,
    quote,
    currency,
    dual_type: side,
    min_strike: Number(strike) * (1 - slack),
    max_strike: Number(strike) * (1 + slack),
  }).pipe(
    map((products) =>
      products.toSorted((a, b) => {
        const [[price = 0, time = 0], [otherPrice = 0, otherTime = 0]] = [distances(a), distances(b)];
        return price - otherPrice || time - otherTime;
      }),
    ),
    catchError((error: unknown) => {
      const state = listStateOf(error);
      if (!state) return throwError(() => error);
      toast(
        $st(state === 'maintenance' ? 'dcfm_follow_order_product_maintenance' : 'community_product_gone'),
      );
      return EMPTY;
    }),
  );
};

/** Opens the product of a dual investment, as far as it is still offered. */
export const copyDCFMOrderAction = (offer: DualOffer) =>
  lookUp('queryProductsV2', () => productsLike(offer)).subscribe({
    next: ([product]) => {
      if (!product) return toast($st('community_product_gone'));
      void Promise.all([import('@/earn/screens/dual/products/openers'), loadTexts('earn')]).then(
        ([{ openDualPurchase }]) => openDualPurchase(product, offer.investTag),
        showErrorToast,
      );
    },
    error: showErrorToast,
  });

const { changed, undeal_closed } = DCAutoOrderSubState;

/** Opens the page on which a shared bot is copied: it tells what its leader gets. */
export const copyDualAutoOrder = ({ id, type, shareId }: Attached['dualBot']) =>
  lookUp(shareId, () => DCAutoApi.getShareOrder(shareId)).subscribe({
    next: (bot) => {
      const { strategy_state, sub_state } = bot;
      // What readers have seen is the bot behind the id: another one is not what they want.
      const isGone = bot.hm_order_id !== id || strategy_state === DCAutoStrategyState.closed;
      if (isGone || sub_state === changed || sub_state === undeal_closed)
        return toast($st('copy_kol_dual_order_closed_changed'));
      return navigate('CopyBotPage', { hmOrderId: id, hmOrderType: type });
    },
    error: showErrorToast,
  });
