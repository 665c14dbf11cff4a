let source = () => false;

/** Whether the sign-in ends when the browser closes. Nothing may then be stored permanently. */
export const endsWithBrowser = (): boolean => source();

/** Sets the source of `endsWithBrowser`. Called by the owner of the tokens. */
export const lendSessionEnd = (isForSession: () => boolean) => {
  source = isForSession;
};
