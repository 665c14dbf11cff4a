/** What marks the one thing to do next. Phones have no Enter key that would look for it. */
export const wayOn = {};

/** Does what comes next after a field that its user is done with. */
export const goOn = () => {};
