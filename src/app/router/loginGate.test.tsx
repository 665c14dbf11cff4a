/*
 * Sends navigate actions through the gate to a real stack router, without rendering anything, and
 * compares the page that ends up on top for guests and signed-in users.
 */
import { CommonActions, StackRouter } from '@react-navigation/native';
import { expect, test } from 'vitest';
import { createLoginGate } from './loginGate';

const names = ['main', 'SignPageWrapper', 'withdraw', 'AppAbout'];

const openedBy = (isSignedIn: boolean, name: string) => {
  const router = StackRouter({});
  const gate = createLoginGate(() => isSignedIn)(router as never);
  const options = { routeNames: names, routeParamList: {}, routeGetIdList: {} };
  // The stack starts with the first of `names`, `main`, so a page that opens is added above it and
  // is the last route.
  const start = router.getInitialState(options);
  const state = gate.getStateForAction?.(start as never, CommonActions.navigate(name, { a: 1 }), options);
  return state?.routes.at(-1);
};

test.each([
  // The callback opens the requested page after the sign-in.
  [false, 'withdraw', 'SignPageWrapper', { signSuccessCallback: expect.any(Function) }],
  [true, 'withdraw', 'withdraw', { a: 1 }],
  [false, 'AppAbout', 'AppAbout', { a: 1 }],
])('signed in: %s, %s opens %s', (isSignedIn, name, opened, params) => {
  expect(openedBy(isSignedIn, name)).toMatchObject({ name: opened, params });
});
