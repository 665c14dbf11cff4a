import type { PickedPicture } from '@/component/picture/pickPictures';
import type { Applicant } from './cardChoices';
import type { CardPayment } from './paymentTerms';
import type { CardIssuer, CardType } from './terms';

/** Pages about one card get only its id, and load the card in `CardPage`. */
interface CardParams {
  card_id: string;
}

// Never add card numbers or codes here: parameters are stored, and visible in addresses.
declare module '@/base/route/params' {
  interface RouteParams {
    PayCardDetails: CardParams;
    PayCardManage: CardParams;
    /** All benefits of the card. */
    PayCardInterestsMore: CardParams;

    /** Initially selected card type. */
    PayCardIntroductionMulti: { card_type?: CardType } | undefined;
    PayCardCreateStepOne: { card_type: CardType };
    /** `picture`: proof of identity of the family card's user. */
    PayCardCreateStepTwo: { card_type: CardType; applicant: Applicant; picture?: PickedPicture };

    /** `IN` is a transfer to the card, and the default. */
    PayCardTransfer: CardParams & { direction?: 'IN' | 'OUT' };
    PayCardTransferHistory: CardParams;
    PayCardAutoTransfer: CardParams;
    PayCardSpendingLimit: CardParams;

    PayCardTransactions: CardParams;
    /** `id`: the payment. `record`: its data as loaded by the calling page, shown until it has been reloaded. */
    PayCardOrderDetail: { issuer: CardIssuer; id: string; record?: CardPayment };
    /** Receipts of the payment `id`. */
    PayCardVoucher: { issuer: CardIssuer; id: string };

    /** Payments that need the user's approval. */
    PayCardVisaVerify: CardParams;
    /** Approves or rejects the payment `id`. */
    PayCardVisaVerifyCommit: CardParams & { issuer: CardIssuer; id: string };
    /** How online payments are confirmed. */
    PayCardVerifyMethod: CardParams;
    PhysicalCardSteps: CardParams;
    PayCardPin: CardParams;
    PayCardPhoneWallet: CardParams;

    /** Profits of the card's balance. */
    PayCardFinancialList: CardParams;
    PayCardRebateRecords: CardParams;
    /** A booked trip with its cashback. */
    TripOrderDetail: { order_id: string };
  }
}
