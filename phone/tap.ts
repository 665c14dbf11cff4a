import type { Node } from './layout';
import { isSwitch } from './page';
import type { Phone } from './phone';

/** A finger has a place; keyboards and screen readers have none. */
export const tap = (phone: Phone, view: Node, place: { pageX?: number; pageY?: number } = {}) =>
  isSwitch(view)
    ? phone.ask('happen', view.tag, 'topChange', { value: !view.props.on })
    : phone.ask('happen', view.tag, 'topClick', place);
