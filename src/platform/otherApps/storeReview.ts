import { requestReview } from 'expo-store-review';

/** Has the phone ask its user to rate the app. Phones decide by themselves whether, and how often, they do. */
export const askForRating = () => {
  requestReview().catch(() => {});
};
