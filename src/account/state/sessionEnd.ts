let source = () => false;

/** Whether the sign-in is to leave nothing on the device: it ends with the browser, which tells nobody of its end. */
export const endsWithBrowser = (): boolean => source();

/** Called by who holds the tokens, and knows for how long. */
export const lendSessionEnd = (told: () => boolean) => {
  source = told;
};
