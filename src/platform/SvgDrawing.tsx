import { parse, SvgAst, type XmlAST } from 'react-native-svg';

const signs: Readonly<Record<string, string>> = { amp: '&', lt: '<', gt: '>', quot: '"', '#39': "'" };
/** On phones an outline would cover its text, and the text's vertical alignment has another name. */
function forPhones(node: XmlAST): XmlAST {
  if (node.tag === 'text') {
    const { dominantBaseline, stroke: _outline, ...props } = node.props;
    node.props = { ...props, alignmentBaseline: dominantBaseline };
  }
  // An iPhone draws an outline without a width as thin as it can: charts have such boxes around titles and legends.
  if (Number(node.props.strokeWidth) === 0) node.props = { ...node.props, stroke: undefined };
  node.children = node.children
    .filter((child) => typeof child === 'string' || child.tag !== 'style')
    .map((child) =>
      typeof child === 'string'
        ? child.replace(/&(\w+|#39);/g, (entity, name: string) => signs[name] ?? entity)
        : forPhones(child),
    );
  return node;
}
/**
 * Draws again what a page within the app shows (a chart), for a picture of the screen: phones leave such a page white
 * there where it is out of sight. Undefined in browsers, where the chart is part of the page itself.
 */
export const SvgDrawing: ((props: { svg: string }) => React.ReactNode) | undefined = ({ svg }) => (
  <SvgAst ast={parse(svg, forPhones)} />
);
