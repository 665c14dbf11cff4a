/*
 * Turns key presses and screen reader actions into calls of `onChange` with a target value. Both
 * start from the `value` passed in, so the props have to be built again after each change, or a
 * second press would repeat the first target. The keyboard props are added on the web only.
 */
import { type AccessibilityActionEvent, Platform, type ViewProps } from 'react-native';

interface Scale {
  isDisabled: boolean;
  value: number;
  minValue: number;
  maxValue: number;
  step: number;
  /** The value can lie outside the range: callers have to limit it. */
  onChange: (value: number) => void;
}

interface KeyPress {
  key: string;
  preventDefault: () => void;
}

/** Props that make a slider accessible by keyboard and screen reader. */
export const sliderControls = ({
  isDisabled,
  value,
  minValue,
  maxValue,
  step,
  onChange,
}: Scale): ViewProps => {
  // For example, at 0.95 with a step of 0.01, PageUp gives 1.05, which is above a maximum of 1.
  const valueByKey = new Map([
    ['ArrowRight', value + step],
    ['ArrowUp', value + step],
    ['ArrowLeft', value - step],
    ['ArrowDown', value - step],
    ['PageUp', value + 10 * step],
    ['PageDown', value - 10 * step],
    ['Home', minValue],
    ['End', maxValue],
  ]);
  const keyboard = {
    tabIndex: isDisabled ? (-1 as const) : (0 as const),
    onKeyDown: (event: KeyPress) => {
      const next = valueByKey.get(event.key);
      // Keys without a target, such as Tab, return before `preventDefault` and keep their browser
      // behaviour.
      if (isDisabled || next === undefined) return;
      event.preventDefault();
      onChange(next);
    },
  };
  return {
    role: 'slider',
    accessible: true,
    'aria-disabled': isDisabled,
    'aria-valuemin': minValue,
    'aria-valuemax': maxValue,
    'aria-valuenow': value,
    accessibilityActions: [{ name: 'increment' }, { name: 'decrement' }],
    onAccessibilityAction: ({ nativeEvent }: AccessibilityActionEvent) => {
      if (!isDisabled) onChange(nativeEvent.actionName === 'increment' ? value + step : value - step);
    },
    ...(Platform.OS === 'web' && keyboard),
  };
};
