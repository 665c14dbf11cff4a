import { requestReview } from 'expo-store-review';

/** Asks the user to rate the app. The system decides whether the dialog appears. */
export const askForRating = () => {
  requestReview().catch(() => {});
};
