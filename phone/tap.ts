import type { Node } from './layout';
import { isSwitch } from './page';
import type { Phone } from './phone';

/** Presses a view. Without a position, the app treats it like a press by keyboard or screen reader. */
export const tap = (phone: Phone, view: Node, place: { pageX?: number; pageY?: number } = {}) =>
  isSwitch(view)
    ? phone.call('dispatchEvent', view.tag, 'topChange', { value: !view.props.on })
    : phone.call('dispatchEvent', view.tag, 'topClick', place);
