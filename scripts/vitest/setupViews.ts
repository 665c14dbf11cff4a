import { cleanup, configure } from '@testing-library/react';
import { afterEach, beforeAll } from 'vitest';
import { loadTexts } from './loadTexts';

// On a busy machine, what a person would wait for takes its time.
configure({ asyncUtilTimeout: 30_000 });

// Files of one worker share a browser's storage: what one has stored is none of the next one's business.
beforeAll(() => localStorage.clear());
beforeAll(loadTexts);
afterEach(cleanup);
