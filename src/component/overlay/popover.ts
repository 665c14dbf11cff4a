import {
  cloneElement,
  type ComponentProps,
  createElement,
  isValidElement,
  type ReactElement,
  type ReactNode,
} from 'react';
import { TouchableWithoutFeedback } from 'react-native';
import LibraryPopover from 'react-native-popover-view';
import BasePopover from 'react-native-popover-view/dist/BasePopover';
import RNModalPopover from 'react-native-popover-view/dist/RNModalPopover';
import { $st } from '@/base/texts/translate';

// The library opens one popover at a time, and takes one that was closed before it stood for open, for good: no menu of the
// app would open any more.
Object.defineProperty(RNModalPopover, 'isShowingInModal', { get: () => false, set: () => {} });

/** Gives a name to what closes the popover: a button over all that lies behind it. */
const withWayOut = (view: ReactNode): ReactNode => {
  if (!isValidElement<{ children?: ReactNode }>(view)) return view;
  if (view.type === TouchableWithoutFeedback)
    return cloneElement(view as ReactElement<{ accessibilityLabel?: string }>, {
      accessibilityLabel: $st('common_close'),
    });
  const { children } = view.props;
  return Array.isArray(children) ? cloneElement(view, {}, ...children.map(withWayOut)) : view;
};

interface Named {
  'aria-label'?: string;
}

// Nor does it name any of this to those who can't see it.
const [drawModal, drawInside] = [RNModalPopover.prototype.render, BasePopover.prototype.render];
RNModalPopover.prototype.render = function drawNamed(this: RNModalPopover) {
  const { 'aria-label': name } = this.props as typeof this.props & Named;
  return cloneElement(drawModal.call(this) as ReactElement<Named>, { 'aria-label': name });
};
BasePopover.prototype.render = function drawNamed(this: BasePopover) {
  return withWayOut(drawInside.call(this)) as ReactElement;
};

/** What opens right beside a part of the page. */
export const Popover = (props: ComponentProps<typeof LibraryPopover> & Required<Named>) =>
  createElement(LibraryPopover, props);
export { PopoverMode, PopoverPlacement, Rect } from 'react-native-popover-view';
