import type { PickedPicture } from '@/component/picture/pickPictures';
import type { Applicant } from './changes';
import type { CardIssuer, CardPayment, CardType } from './terms';

/** Pages about one card take its id alone, and wait for the rest of it in `CardPage`. */
interface OfCard {
  card_id: string;
}

// Neither a number nor a code of any kind may ever stand here: parameters are kept, and shown in addresses.
declare module '@/base/route/params' {
  interface RouteParams {
    PayCardDetails: OfCard;
    PayCardManage: OfCard;
    PayCardInterestsMore: OfCard;

    /** The kind to begin with. */
    PayCardIntroductionMulti: { card_type?: CardType } | undefined;
    PayCardCreateStepOne: { card_type: CardType };
    /** `picture` proves the identity of who a family card is for. */
    PayCardCreateStepTwo: { card_type: CardType; applicant: Applicant; picture?: PickedPicture };

    PayCardTransfer: OfCard & { direction?: 'IN' | 'OUT' };
    PayCardTransferHistory: OfCard;
    PayCardAutoTransfer: OfCard;
    PayCardSpendingLimit: OfCard;

    PayCardTransactions: OfCard;
    /** With the payment as the page before knew it, for the time until it is read anew. */
    PayCardOrderDetail: { issuer: CardIssuer; id: string; record?: CardPayment };
    PayCardVoucher: { issuer: CardIssuer; id: string };

    PayCardVisaVerify: OfCard;
    PayCardVisaVerifyCommit: OfCard & { issuer: CardIssuer; id: string };
    PayCardVerifyMethod: OfCard;
    PhysicalCardSteps: OfCard;
    PayCardPin: OfCard;
    PayCardPhoneWallet: OfCard;

    PayCardFinancialList: OfCard;
    PayCardRebateRecords: OfCard;
    TripOrderDetail: { order_id: string };
  }
}
