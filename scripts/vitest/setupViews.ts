import { cleanup, configure } from '@testing-library/react';
import { afterEach, beforeAll } from 'vitest';
import { loadTexts } from './loadTexts';

// Tests run beside builds: what a person would wait for may take a little longer.
configure({ asyncUtilTimeout: 5000 });

// Files of one worker share a browser's storage: what one has stored is none of the next one's business.
beforeAll(() => localStorage.clear());
beforeAll(loadTexts);
afterEach(cleanup);
