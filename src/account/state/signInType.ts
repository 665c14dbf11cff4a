let source = () => false;

/** Whether the sign-in ends when the browser closes. Nothing may then be stored permanently. */
export const isSignInTemporary = (): boolean => source();

/** Sets the source of `isSignInTemporary`. Called by the owner of the tokens. */
export const registerSignInType = (isForSession: () => boolean) => {
  source = isForSession;
};
