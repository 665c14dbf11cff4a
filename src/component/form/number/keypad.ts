/** Whether numbers are typed on a phone's keypad, which has one decimal sign: that of its region. */
export const isKeypad = () => true;
