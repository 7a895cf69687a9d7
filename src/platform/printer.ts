import { Capacitor, registerPlugin } from '@capacitor/core';

/** Android's own print service, which a web view cannot reach by itself. */
const systemPrint = registerPlugin<{
  isAvailable(): Promise<{ available: boolean }>;
  print(job: { html: string; name: string }): Promise<void>;
}>('SystemPrint');

const PAGE = '<style>@page { size: portrait } html { filter: grayscale(1) }</style>';

export const printer = {
  async isAvailable(): Promise<boolean> {
    return !Capacitor.isNativePlatform() || (await systemPrint.isAvailable()).available;
  },

  /** Prints an HTML document upright and in grey. No script in it runs, and it never touches the app's page. */
  async print(html: string, name: string): Promise<void> {
    if (Capacitor.isNativePlatform()) await systemPrint.print({ html, name });
    else await printFrame(html, name);
  },
};

async function printFrame(html: string, name: string): Promise<void> {
  const frame = document.createElement('iframe');
  frame.title = name;
  // Without "allow-scripts"; the app itself has to reach the frame to print it.
  frame.setAttribute('sandbox', 'allow-same-origin allow-modals');
  frame.style.cssText = 'position: fixed; width: 0; height: 0; border: 0; visibility: hidden';
  frame.srcdoc = html + PAGE;
  const drawn = new Promise((resolve) => (frame.onload = resolve));
  document.body.append(frame);
  await drawn;
  frame.contentWindow!.onafterprint = () => frame.remove();
  frame.contentWindow!.print();
}
