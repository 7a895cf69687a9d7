import { pageServer } from '../../../core/server/server';
import { getTitles, listCities, listCountries } from '../registration-calls';
import { codeLists } from './code-lists';
import type { Signup } from './signup';

/** Gives a page its way to put the texts beside the codes of a record, as their lists come: `nameCodes = codeNamer()`. */
export function codeNamer(): (signup: Signup) => Promise<unknown> {
  const server = pageServer();
  const codeList = codeLists();
  const quietly = { tell: 'log' } as const;

  const title = async ({ prefix }: Signup) => {
    const rows = prefix.code ? await codeList(getTitles, quietly) : [];
    Object.assign(
      prefix,
      rows?.find(({ code }) => code === prefix.code),
    );
  };

  const country = async ({ nationality }: Signup) => {
    if (!nationality.code) return;
    const reply = await server.ask(listCountries, {}, quietly);
    const row = reply?.data?.find(({ countryCode }) => countryCode === nationality.code);
    if (row) nationality.desc = row.countryDesc;
  };

  const place = async ({ city, state }: Signup) => {
    if (!city.code) return;
    const reply = await server.ask(listCities, {}, quietly);
    const row = reply?.data?.find(({ cityCode }) => cityCode === city.code);
    if (row) [city.desc, state.desc] = [row.cityDesc, row.stateDesc];
  };

  return (signup) => Promise.all([title, country, place].map((name) => name(signup)));
}
