# The typed expression language, from the loosest binding to the tightest. Every choice is a rule of its own
# for the parser; the messages of syntax errors count them.

@preprocessor typescript
@{%
import * as build from './build-nodes';

// The tokens come with each parse; the rules below only name their kinds.
const lexer = { has: () => true } as unknown as NearleyLexer;
%}
@lexer lexer

expression
  -> halfOpen    {% id %}
   | precedence1 {% id %}

halfOpen
  -> "if" expression "then" expression "else" expression
     {% ([word, condition, , ifTrue, , ifFalse]) => build.conditional(word, condition, ifTrue, ifFalse) %}
   | "with" %identifier "=" expression ":" expression
     {% ([word, name, , constant, , body]) => build.binding(word, name, constant, body) %}
   | listOperator %identifier "in" expression ":" expression
     {% ([word, name, , list, , body]) => build.listTransformation(word, word.text, { name, list }, body) %}
   | quantifier pair ("," pair {% ([, pair]) => pair %}):* ":" expression
     {% ([word, first, others, , body]) => build.quantification(word, [first, ...others], body) %}

listOperator -> "every" {% id %} | "any" {% id %} | "filter" {% id %} | "map" {% id %} | "find" {% id %}
quantifier   -> "forall" {% id %} | "exists" {% id %}
pair         -> %identifier "=" expression {% ([name, , list]) => ({ name, list }) %}

precedence1
  -> precedence1 "or" precedence2 {% ([left, operator, right]) => build.binary(left, operator, right) %}
   | precedence2 {% id %}

precedence2
  -> precedence2 "and" precedence3 {% ([left, operator, right]) => build.binary(left, operator, right) %}
   | precedence3 {% id %}

precedence3
  -> precedence3 "==" precedence4 {% ([left, operator, right]) => build.binary(left, operator, right) %}
   | precedence3 "!=" precedence4 {% ([left, operator, right]) => build.binary(left, operator, right) %}
   | precedence4 {% id %}

precedence4
  -> precedence4 "<" precedence5  {% ([left, operator, right]) => build.binary(left, operator, right) %}
   | precedence4 "<=" precedence5 {% ([left, operator, right]) => build.binary(left, operator, right) %}
   | precedence4 ">" precedence5  {% ([left, operator, right]) => build.binary(left, operator, right) %}
   | precedence4 ">=" precedence5 {% ([left, operator, right]) => build.binary(left, operator, right) %}
   | precedence5 {% id %}

precedence5
  -> precedence5 "+" precedence6 {% ([left, operator, right]) => build.binary(left, operator, right) %}
   | precedence5 "-" precedence6 {% ([left, operator, right]) => build.binary(left, operator, right) %}
   | precedence6 {% id %}

precedence6
  -> precedence6 "*" precedence7 {% ([left, operator, right]) => build.binary(left, operator, right) %}
   | precedence6 "/" precedence7 {% ([left, operator, right]) => build.binary(left, operator, right) %}
   | precedence6 "%" precedence7 {% ([left, operator, right]) => build.binary(left, operator, right) %}
   | precedence7 {% id %}

precedence7
  -> "not" precedence7 {% ([operator, arg]) => build.unary(operator, arg) %}
   | "-" precedence7   {% ([operator, arg]) => build.unary(operator, arg) %}
   | precedence8 {% id %}

precedence8
  -> precedence8 "." %identifier   {% ([object, period, name]) => build.property(object, period, name) %}
   | "definitions" "." %identifier {% ([word, period, name]) => build.include(word, period, name) %}
   | %identifier "(" sequence ")"  {% ([name, , args, close]) => build.call(name, args, close) %}
   | precedence9 {% id %}

precedence9
  -> "(" expression ")" {% ([, inner]) => inner %}
   | literal {% id %}
   | %identifier {% ([name]) => build.identifier(name) %}

literal
  -> %stringStart characters %stringEnd {% ([open, text, close]) => build.text(open, text, close) %}
   | %number {% ([token]) => build.jsonLiteral(token) %}
   | "true"  {% ([token]) => build.jsonLiteral(token) %}
   | "false" {% ([token]) => build.jsonLiteral(token) %}
   | "null"  {% ([token]) => build.jsonLiteral(token) %}
   | "[" sequence "]" {% ([open, items, close]) => build.list(open, items, close) %}

characters
  -> null {% () => '' %}
   | characters %char {% ([text, character]) => text + character.value %}

sequence
  -> null {% () => [] %}
   | expression ("," expression {% ([, item]) => item %}):* {% ([first, others]) => [first, ...others] %}
