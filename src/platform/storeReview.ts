import { requireOptionalNativeModule } from 'expo';

interface StoreReview {
  requestReview: () => Promise<void>;
}

const installed = requireOptionalNativeModule<StoreReview>('ExpoStoreReview');

/** Has the phone ask its user to rate the app. Phones decide by themselves whether, and how often, they do. */
export const askForRating = () => {
  installed?.requestReview().catch(() => {});
};
