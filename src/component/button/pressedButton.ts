/** Tells a button that its press has started a change, and later that the server has accepted it. */
export type NotifyButton = (progress: 'started' | 'accepted') => void;

let pressedButton: NotifyButton | undefined;

/** The button whose press is currently being handled. `change` notifies it about the request. */
export const getPressedButton = () => pressedButton;

/** Handles a press. Meanwhile, `getPressedButton` returns its button. */
export const handlePress = (notify: NotifyButton, press: () => void) => {
  pressedButton = notify;
  try {
    press();
  } finally {
    pressedButton = undefined;
  }
};
