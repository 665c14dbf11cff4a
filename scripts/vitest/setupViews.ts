import { cleanup, configure } from '@testing-library/react';
import { afterEach, beforeAll } from 'vitest';
import { loadTexts } from './loadTexts';

// Tests run beside builds: what a person would wait for may take a little longer.
configure({ asyncUtilTimeout: 5000 });

beforeAll(loadTexts);
afterEach(cleanup);
