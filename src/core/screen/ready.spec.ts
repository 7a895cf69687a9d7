import { makeReady } from './ready';

describe('makeReady', () => {
  const page = document.createElement('div');
  const [first, second] = [document.createElement('input'), document.createElement('input')] as const;

  beforeEach(() => {
    page.className = 'ion-page-invisible';
    page.replaceChildren(first, second);
    document.body.append(page);
  });
  afterEach(() => page.remove());

  it('puts the cursor into the first field once the page has come', () => {
    makeReady(first);
    expect(document.activeElement).toBe(document.body);
    page.dispatchEvent(new Event('ionViewDidEnter'));
    expect(document.activeElement).toBe(first);
  });

  it('leaves it to whoever writes in another field already', () => {
    makeReady(first);
    second.focus();
    page.dispatchEvent(new Event('ionViewDidEnter'));
    expect(document.activeElement).toBe(second);
  });
});
