/** Whether numbers are typed on a phone's keypad, which only has the decimal separator of its region. */
export const isKeypad = () => true;
