interface SignUpQuit {
  /** "2" after a check whether a person is at work has failed. */
  human_verify?: '2';
  /** How many codes had been sent before the latest one. */
  get_code?: string;
  /** "1" once the user has had the code sent in another way. */
  change_verify?: '1';
}

/** What happened on the way to a new account, told when the user gives up. */
export const SignUpLogParams: { sign_up_quit: SignUpQuit } = { sign_up_quit: {} };
