import { expect, test } from 'vitest';
import { actionName, defineSlice, dispatch, isAction } from './store';

test('an error in a reducer leaves all slices unchanged and working', () => {
  const took = actionName<{ name?: string }>('test_took');
  const upper = defineSlice('upper', 'A', (state, action) =>
    isAction(action, took) ? (action.data.name as string).toUpperCase() : state,
  );
  const plain = defineSlice<string | undefined | null>('plain', null, (state, action) =>
    isAction(action, took) ? action.data.name : state,
  );
  dispatch(took, { name: 'b' });
  expect([upper.read(), plain.read()]).toEqual(['B', 'b']);
  dispatch(took, {});
  expect([upper.read(), plain.read()]).toEqual(['B', 'b']);
  dispatch(took, { name: 'c' });
  expect([upper.read(), plain.read()]).toEqual(['C', 'c']);
});
